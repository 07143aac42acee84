import type { PresentationEditorHandle } from "./canvaEditors.ts"

export type ActionFlushResult =
  | { readonly status: "saved" }
  /** The action must not run. `message` is a text of "Chat", or null where nobody asked for the action. */
  | { readonly status: "blocked"; readonly message: BlockedMessage | null }

type BlockedMessage =
  | "canvas.presentation.editor_crashed"
  | "canvas.presentation.save_blocked_too_large"
  | "canvas.presentation.save_blocked"

interface PresentationAction {
  readonly controller: PresentationEditorHandle | null | undefined
  /** Nobody has asked for it. */
  readonly isAutomatic: boolean
}

/** Saves a presentation, since what is done to it next reads the saved version. */
export async function flushPresentationBeforeCanvaAction({
  controller,
  isAutomatic
}: PresentationAction): Promise<ActionFlushResult> {
  if (!controller?.isDirty()) return { status: "saved" }
  const result = await controller.flush()
  // Something else may have saved it meanwhile.
  if (result.status === "saved" || !controller.isDirty()) return { status: "saved" }
  return { status: "blocked", message: isAutomatic ? null : getBlockedMessage(result.code) }
}

function getBlockedMessage(code: string): BlockedMessage {
  if (code === "editor-crashed") return "canvas.presentation.editor_crashed"
  if (code === "too-large") return "canvas.presentation.save_blocked_too_large"
  return "canvas.presentation.save_blocked"
}
