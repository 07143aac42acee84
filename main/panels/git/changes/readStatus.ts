import { GitError } from "#shared/desktop/modules/index.ts"
import { collectInSteps } from "./collectInSteps.ts"
import { findFieldEnd } from "./findFieldEnd.ts"

/** What `git status --porcelain=v2 -z` said. */
export interface Status {
  readonly output: Buffer
  /** Where its entries begin. Tens of thousands of texts would keep the process busy. */
  readonly entries: readonly number[]
}

export const readStatus = async (output: Buffer): Promise<Status> => ({
  output,
  entries: await collectInSteps(findEntries(output))
})

/** Without the NUL at its end. What was renamed has its old path after another one. */
export const readEntry = ({ output }: Status, start: number): string =>
  output.toString("latin1", start, findEntryEnd(output, start))

function* findEntries(output: Buffer): Generator<number> {
  for (let start = 0; start < output.length; start = findEntryEnd(output, start) + 1) {
    const type = String.fromCharCode(output[start]!)
    if ("12u?".includes(type)) yield start
    // It begins what some settings add.
    else if (type !== "#") throw new GitError({ code: "invalid_output" })
  }
}

function findEntryEnd(output: Buffer, start: number): number {
  const end = findFieldEnd(output, start)
  return output[start] === RENAMED ? findFieldEnd(output, end + 1) : end
}

const RENAMED = "2".charCodeAt(0)
