import { useEffect, useRef, useState } from "react"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { useCustomEmojiCatalog } from "../../../../parts/markdown/index.ts"
import {
  contentChunkExtendedToEditorContent,
  editorContentToContentChunkExtended,
  InternalRichTextEditor,
  isFieldInUse,
  isOverlayInUse,
  type EditorContent,
  type RichTextEditorHandle
} from "../../../../talk/composer/index.ts"

export interface AgentInstructionsFieldProps {
  readonly label: string
  readonly placeholder: string
  readonly isDisabled: boolean
  /** What it holds at first, and again whenever `takenCount` changes. */
  readonly instructions: ContentChunk[]
  readonly takenCount: number
  /** Writing out a long text costs more than a key may: `read` does it. */
  readonly onChange: (read: () => ContentChunk[]) => void
}

/** Where an agent's instructions are written, as messages are. Enter begins a new line. */
export function AgentInstructionsField({
  instructions,
  takenCount,
  onChange,
  ...editorProps
}: AgentInstructionsFieldProps) {
  const { emojis } = useCustomEmojiCatalog()
  const editor = useRef<RichTextEditorHandle>(null)
  const shown = useRef<Shown | null>(null)
  const isTaking = useRef(false)
  const [initialContent] = useState(() => contentChunkExtendedToEditorContent(instructions))

  useEffect(() => {
    const { current: handle } = editor
    if (!handle) return
    if (shown.current && shown.current.takenCount !== takenCount) {
      isTaking.current = true
      handle.setContent(contentChunkExtendedToEditorContent(instructions))
      isTaking.current = false
    }
    if (shown.current?.takenCount === takenCount) return
    shown.current = { takenCount, instructions, content: handle.getContent() }
  }, [instructions, takenCount])

  const { isDisabled } = editorProps
  useEffect(() => {
    // It loads late: somebody may have begun with the name.
    if (!isDisabled && !isOverlayInUse() && !isFieldInUse()) editor.current?.focus("end")
  }, [isDisabled])

  const handleChange = (): void => {
    const { current: handle } = editor
    const { current: before } = shown
    if (handle && before && !isTaking.current) onChange(() => read(handle, before))
  }
  return (
    <InternalRichTextEditor
      {...editorProps}
      {...(emojis && { customEmojiCatalog: emojis })}
      ref={editor}
      initialContent={initialContent}
      onChange={handleChange}
      className="max-h-[60vh] min-h-40 overflow-y-auto px-6 py-3.5"
    />
  )
}

interface Shown {
  readonly takenCount: number
  readonly instructions: ContentChunk[]
  /** As the editor writes them out: a text without a change must not count as one. */
  readonly content: EditorContent
}

function read(editor: RichTextEditorHandle, { instructions, content }: Shown): ContentChunk[] {
  const current = editor.getContent()
  return isEqual(current, content) ? instructions : editorContentToContentChunkExtended(current)
}
