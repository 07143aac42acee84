import type { FileOperationDisplay, HarnessStep } from "../../steps/index.ts"
import { addFileOperation } from "./addFileOperation.ts"
import { isUserInputPartDisplayedInline } from "./inputSchemas.ts"
import type {
  WorkflowFilePart,
  WorkflowHarnessPart,
  WorkflowWorkingPart
} from "./WorkflowHarnessPart.ts"

/** The parts so far and one more, which can become one with what stands before it. */
export const appendWorkflowHarnessPart = (
  parts: readonly WorkflowHarnessPart[],
  part: WorkflowHarnessPart
): readonly WorkflowHarnessPart[] => new PartList(parts).add(part).parts

interface OwnWork extends WorkflowWorkingPart {
  readonly steps: HarnessStep[]
}

interface OwnFiles extends Omit<WorkflowFilePart, "status"> {
  readonly operations: FileOperationDisplay[]
  status: WorkflowFilePart["status"]
}

/**
 * Parts that grow one by one. A part that takes others in is copied once, however many come, so that a
 * thousand steps cost a thousand times as much as one.
 */
export class PartList {
  readonly #parts: WorkflowHarnessPart[]
  /** The copies, which nobody else has yet. */
  readonly #own = new WeakSet<object>()

  constructor(parts: readonly WorkflowHarnessPart[] = []) {
    this.#parts = [...parts]
  }

  get parts(): readonly WorkflowHarnessPart[] {
    return this.#parts
  }

  add(part: WorkflowHarnessPart): this {
    if (part.type === "workflow_harness_working_step") this.#addWork(part)
    else if (part.type === "file_tool_call") this.#addFiles(part)
    else this.#parts.push(part)
    return this
  }

  #addWork(part: WorkflowWorkingPart): void {
    // A form that is filled in elsewhere does not split the work around it.
    const last = this.#parts.at(-1)
    const isHidden = last?.type === "user_input" && !isUserInputPartDisplayedInline(last)
    const index = this.#parts.length - (isHidden ? 2 : 1)
    const earlier = this.#parts[index]
    if (earlier?.type !== "workflow_harness_working_step") {
      this.#parts.push(part)
      return
    }
    const { steps } = this.#toOwn(index, earlier, (): OwnWork => ({
      ...earlier,
      steps: [...earlier.steps]
    }))
    for (const step of part.steps) steps.push(step)
  }

  #addFiles(part: WorkflowFilePart): void {
    const last = this.#parts.at(-1)
    if (last?.type !== "file_tool_call" || last.pendingConfirmation || part.pendingConfirmation) {
      this.#parts.push(part)
      return
    }
    const own = this.#toOwn(this.#parts.length - 1, last, (): OwnFiles => ({
      ...last,
      operations: [...last.operations]
    }))
    for (const operation of part.operations) addFileOperation(own.operations, operation)
    if (decidingStatuses.has(part.status)) own.status = part.status
  }

  #toOwn<Own extends WorkflowHarnessPart>(
    index: number,
    part: WorkflowHarnessPart,
    copy: () => Own
  ): Own {
    if (this.#own.has(part)) return part as Own
    const own = copy()
    this.#own.add(own)
    this.#parts[index] = own
    return own
  }
}

/** They say something of all files before them, too. */
const decidingStatuses: ReadonlySet<WorkflowFilePart["status"]> = new Set([
  "running",
  "pending",
  "failed"
])
