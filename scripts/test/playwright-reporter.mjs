import { keep } from "./findings.mjs";

/**
 * @import { FullConfig, Reporter, Suite, TestCase, TestError } from "@playwright/test/reporter"
 * @import { Finding } from "./findings.mjs"
 */

/** The lines of a stack that name a file. */
const frame = /\(?(?:file:\/\/)?(\/[^\s()]+|[A-Z]:\\[^()]+):(\d+):\d+\)?$/;

/** @param {string} test @param {TestError} [error] @returns {Finding} */
const finding = (test, { message, value, stack = "", location } = {}) => {
	const places = stack.split("\n").flatMap((line) => {
		const [, file, number] = frame.exec(line) ?? [];
		return file ? [{ file, line: Number(number) }] : [];
	});
	return {
		test,
		message: message ?? value ?? "",
		places: places.length || !location ? places : [location],
	};
};

/** Keeps what failed, for the summary of `npm test`. @implements {Reporter} */
export default class {
	/** @type {Suite | undefined} */
	#suite;
	/** @type {Finding[]} */
	#failed = [];

	/** @param {FullConfig} _config @param {Suite} suite */
	onBegin(_config, suite) {
		this.#suite = suite;
	}

	/** What fails outside the tests, such as the build. @param {TestError} error */
	onError(error) {
		this.#failed.push(finding("an error outside the journeys", error));
	}

	onEnd() {
		const tests = this.#suite?.allTests() ?? [];
		/** @param {ReturnType<TestCase["outcome"]>} outcome */
		const ended = (outcome) =>
			tests
				.filter((test) => test.outcome() === outcome)
				.map((test) => {
					const failure = test.results.find(({ errors }) => errors.length);
					const name = test.titlePath().slice(2).join(" > ");
					return finding(`journeys/${name}`, failure?.error);
				});
		const retried = ended("flaky");
		keep("journeys", {
			passed: ended("expected").length + retried.length,
			failed: [...this.#failed, ...ended("unexpected")],
			retried,
		});
	}
}
