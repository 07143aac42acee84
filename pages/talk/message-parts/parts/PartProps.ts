import type { MessagePart, PartOf } from "../../message-model/index.ts"

/**
 * What the component of a part gets. Everything else about the message comes from contexts, so that a
 * part is drawn again only when it has changed itself.
 */
export interface PartProps<Type extends MessagePart["type"]> {
  readonly part: PartOf<Type>
  /** The assistant still works on this part. */
  readonly isActive: boolean
  /** The callback that the answer waits for after this part. */
  readonly pendingCallbackName?: string | undefined
}
