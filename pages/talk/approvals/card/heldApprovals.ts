import { createKeptChoices } from "../../asking/index.ts"

/** What the page keeps of a prompt, until the service has heard of its answer. */
export interface HeldApproval {
  /** Why not, as far as it was written. */
  readonly words: string
  /** The answer did not get through: the person is asked again. */
  readonly isLost: boolean
}

export const {
  get: getHeldApproval,
  change: holdApproval,
  drop: dropApproval,
  useChoices: useHeldApproval
} = createKeptChoices<HeldApproval>({ words: "", isLost: false })
