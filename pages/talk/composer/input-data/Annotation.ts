import type { TextPassage } from "./ReviewComment.ts"

/** A remark on a passage of an earlier message. */
export interface Annotation {
  readonly id: string
  readonly comment: string
  readonly label?: string
  readonly target?: {
    readonly sessionId: string
    readonly messageId: string
    readonly anchor: TextPassage
  }
}
