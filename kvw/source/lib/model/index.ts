export { property } from "../../decorators/property";
export { serialize, serializer } from "../../decorators/serialize";
export { setTo } from "../../decorators/set-to";
export { time, utc } from "../../decorators/time";
export { memoize, seconds } from "../memoize";
export { Base, keep, kept, revision } from "./base";
export { onRecordsChanged } from "./changes";
export { intentionOf, mayBePaid } from "./intentions";
export { model } from "./model";
export {
	capitalize,
	decapitalize,
	foreignKey,
	toClassName,
	toTableName,
} from "./names";
export { onDemand } from "./on-demand";
export { belongsTo, getFrom, hasMany, hasOne, through } from "./relations";
export {
	endpoint,
	forgetFailures,
	type Params,
	pending,
	Resource,
} from "./resource";
export type { Answer, Key, RecordClass } from "./types";
