/*
 * Joins the rich text editor to the composer: text changes, pastes and removed or restored files
 * go straight to composer methods. Keys go through one handler that tries Escape, then sending,
 * then the arrows.
 */
import type { RefObject } from "react"
import { useCustomEmojiCatalog } from "../../../parts/markdown/index.ts"
import type { EditorContent } from "../content/EditorContent.ts"
import { InternalRichTextEditor } from "../editor/InternalRichTextEditor.tsx"
import type { RichTextEditorProps } from "../editor/RichTextEditorProps.ts"
import { useChatComposer } from "./ChatInputContext.ts"
import { handleSubmitEvent, isModEnter, type SubmitKeyOptions } from "./messageKeys.ts"

export interface MessageFieldProps
  extends
    Pick<RichTextEditorProps, "label" | "placeholder" | "isPlainText" | "onFiles" | "children">,
    Omit<SubmitKeyOptions, "submitButton"> {
  readonly initialContent: EditorContent
  readonly submitButton: RefObject<HTMLButtonElement | null>
}

/** Where the message is written. */
export function MessageField({
  submitsOnEnter,
  leavesModEnterToCommands,
  submitButton,
  onHeldBack,
  ...editorProps
}: MessageFieldProps) {
  const composer = useChatComposer()
  const { emojis } = useCustomEmojiCatalog()
  const handleKeyDown = (event: KeyboardEvent): boolean => {
    // Escape ends here whatever the composer answers, so the later handlers see only other keys.
    if (event.key === "Escape") return composer.handleEscape({ allowReset: true })
    const options = { submitsOnEnter, leavesModEnterToCommands, onHeldBack }
    // The arrows get their turn only if the key was not used for sending. The button is read from
    // its ref at each key press, since the ref is still empty while this first renders and the
    // button's disabled state changes later.
    return (
      handleSubmitEvent(event, { ...options, submitButton: submitButton.current }) ||
      composer.handleArrow(event)
    )
  }
  // The emoji catalog is passed only once there is one; until then the editor gets no such prop at
  // all.
  return (
    <InternalRichTextEditor
      {...editorProps}
      {...(emojis && { customEmojiCatalog: emojis })}
      ref={composer.setEditor}
      onChange={composer.handleEditorChange}
      onKeyDown={handleKeyDown}
      isLeftToCommands={(event) => leavesModEnterToCommands && isModEnter(event)}
      onTextPasted={composer.handleTextPasted}
      deleteFileByInlinePositionId={composer.removeFile}
      restoreFileByInlinePositionId={composer.restoreFile}
      className="max-h-[40vh] overflow-y-auto px-4 pt-1.5 pb-0.5"
    />
  )
}
