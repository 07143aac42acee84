import type { Reporter, TestCase, TestModule } from "vitest/node"

/**
 * Says once more at the very end what failed, in a line or two each. Where only the end of a long log is
 * kept, the reason is still there.
 */
export default class FailedTests implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]): void {
    const failed = modules.flatMap((module) => [
      ...describeErrors(module.relativeModuleId, module.errors()),
      ...[...module.children.allTests("failed")].flatMap(describeTest)
    ])
    if (failed.length > 0) console.log(["", "What failed:", ...failed].join("\n"))
  }
}

function describeTest(test: TestCase): readonly string[] {
  const name = `${test.module.relativeModuleId} > ${test.fullName}`
  return describeErrors(name, test.result().errors ?? [])
}

function describeErrors(
  name: string,
  errors: readonly { readonly message: string }[]
): readonly string[] {
  const [first] = errors
  return first ? [`- ${name}`, `  ${first.message.slice(0, MOST_OF_A_MESSAGE)}`] : []
}

/** In characters: what was expected of a page can be the whole page. */
const MOST_OF_A_MESSAGE = 600
