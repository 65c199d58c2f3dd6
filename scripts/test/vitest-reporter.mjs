import { keep } from "./findings.mjs";

/**
 * @import { SerializedError } from "vitest"
 * @import { Reporter, TestModule } from "vitest/node"
 * @import { Finding } from "./findings.mjs"
 */

/** @param {string} test @param {Partial<SerializedError>} error @returns {Finding} */
const finding = (test, { name, message = "", diff, stacks = [] }) => ({
	test,
	message: [name ? `${name}: ${message}` : message, diff ?? ""].join("\n"),
	places: stacks,
});

/** Keeps what failed, for the summary of `npm test`. @implements {Reporter} */
export default class {
	/** @param {readonly TestModule[]} modules @param {readonly SerializedError[]} strayErrors */
	onTestRunEnd(modules, strayErrors) {
		/** @type {Finding[]} */
		const failed = strayErrors.map((error) =>
			finding("an error outside the tests", error),
		);
		/** @type {Finding[]} */
		const retried = [];
		let passed = 0;
		for (const module of modules) {
			const file = module.relativeModuleId;
			for (const error of module.errors()) failed.push(finding(file, error));
			for (const suite of module.children.allSuites())
				for (const error of suite.errors())
					failed.push(finding(`${file} > ${suite.fullName}`, error));
			for (const test of module.children.allTests()) {
				const { state, errors = [] } = test.result();
				const [error = {}] = errors;
				const name = `${file} > ${test.fullName}`;
				if (state === "failed") failed.push(finding(name, error));
				if (state !== "passed") continue;
				passed++;
				if (test.diagnostic()?.flaky) retried.push(finding(name, error));
			}
		}
		keep("tests", { passed, failed, retried });
	}
}
