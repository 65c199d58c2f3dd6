// What the query codec needs of the package "side-channel", whose error texts would weigh more than
// the codec itself.
module.exports = () => new WeakMap();
