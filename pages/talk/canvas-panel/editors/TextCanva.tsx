/*
 * Shows a markdown text in its editor, with comments on passages, menus for what is selected, and
 * copying. The editor comes out only through the function that renders its bubble menu, where a
 * small component puts it into editorRef. The copies and the frame of the read-only menu look
 * there at the moment they are used, not when they are made. While the ref is empty, the formatted
 * copy falls back to the markdown text, and the frame gives null.
 */
import {
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type RefObject
} from "react"
import {
  copyTextToClipboard,
  createClipboardItem,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  FileMarkdownBubbleMenu,
  getFormattedClipboardContent,
  LateMarkdownEditor,
  type FileMarkdownBubbleMenuProps
} from "../../../editors/markdown-editor/index.ts"
import { renderCustomEmoji, useCustomEmojiCatalog } from "../../../parts/markdown/index.ts"
import { useAskedLinkOpener } from "../../message-parts/index.ts"
import {
  CanvaTextBubbleMenu,
  CommentMarks,
  useCanvaContext,
  useCanvasCommentState,
  useComposerComments,
  type MarkdownCopies
} from "../../open-canvas/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { ReadTextMenu } from "./ReadTextMenu.tsx"

export interface TextCanvaProps extends EditorAreaProps {
  readonly copiesRef: RefObject<MarkdownCopies | null>
}

type Editor = FileMarkdownBubbleMenuProps["editor"]

/** A text with its formats. Passages can be asked about, and commented on. */
export function TextCanva({
  canva,
  text,
  label,
  isWriting,
  onChange,
  onSave,
  copiesRef
}: TextCanvaProps) {
  const t = useTranslations("Chat.canvas.panel")
  const { areActionsDisabled } = useCanvaContext()
  const { openLink, question } = useAskedLinkOpener()
  const { emojis } = useCustomEmojiCatalog()
  const editorRef = useRef<Editor>(null)
  // Passes for a ref, but finds the element around the editor at each access, so it also follows
  // an editor that comes later or is replaced. State keeps it one and the same object for all
  // renders.
  const [frame] = useState(() => ({
    get current() {
      return editorRef.current?.view?.dom.parentElement ?? null
    }
  }))
  const { id: canvaId, version: canvaVersion } = canva
  // Depends on the id and version alone, so another record object of the same version does not
  // make a new target.
  const target = useMemo(() => ({ canvaId, canvaVersion }), [canvaId, canvaVersion])
  const comments = useCanvasCommentState({
    anchorType: "text",
    commentTarget: target,
    canCommentSelection: true,
    ...useComposerComments("text", target)
  })

  // The editor is not among the dependencies, since copyFormatted gets it from the ref when it is
  // called.
  useImperativeHandle(copiesRef, () => {
    const tell = (isCopied: boolean) => {
      if (!isCopied) toast.error(t("copy_failed"))
    }
    return {
      copyMarkdown: () => void copyTextToClipboard(text).then(tell),
      copyFormatted: () => void copyFormatted(editorRef.current, text).then(tell)
    }
  }, [text, t])

  return (
    <>
      <LateMarkdownEditor
        label={label}
        content={text}
        isGenerating={isWriting}
        isReadOnly={!onChange}
        isCodePreviewEnabled
        // Each piece that is written would take the pictures behind it away, and bring them again.
        customEmojiCatalog={isWriting ? undefined : emojis}
        renderEmoji={renderCustomEmoji}
        onMarkdownChange={onChange}
        onSave={onSave}
        onOpenLink={(href) => {
          // The result is null for an href that is no absolute URL, such as "#part" or "notes.md",
          // and nothing is opened then.
          const address = URL.parse(href)
          if (address) openLink(address)
        }}
        renderBubbleMenu={(menu) => (
          <>
            <EditorForCopies editor={menu.editor} editorRef={editorRef} />
            {areActionsDisabled ? (
              <FileMarkdownBubbleMenu {...menu} />
            ) : (
              <>
                <CommentMarks editor={menu.editor} comments={comments} />
                {/* A text that is only read has a menu of its own, below. */}
                {onChange && <CanvaTextBubbleMenu {...menu} canva={canva} comments={comments} />}
              </>
            )}
          </>
        )}
      />
      {!onChange && !isWriting && !areActionsDisabled && (
        <ReadTextMenu canva={canva} frame={frame} />
      )}
      {question}
    </>
  )
}

interface EditorForCopiesProps {
  readonly editor: Editor
  readonly editorRef: RefObject<Editor | null>
}

/** An editor shows itself only to its menu. */
function EditorForCopies({ editor, editorRef }: EditorForCopiesProps) {
  // A layout effect fills the ref before the browser paints. The cleanup empties it when the
  // editor is replaced or goes away, so that nothing is copied from an editor that is gone.
  useLayoutEffect(() => {
    editorRef.current = editor
    return () => {
      editorRef.current = null
    }
  }, [editor, editorRef])
  return null
}

/** For programs with formats, and as markdown for the others. */
async function copyFormatted(editor: Editor | null, text: string): Promise<boolean> {
  if (!editor) return copyTextToClipboard(text)
  try {
    const { html } = getFormattedClipboardContent(editor)
    const item = createClipboardItem({ "text/plain": text, "text/html": html })
    await navigator.clipboard.write([item])
    return true
  } catch {
    // Comes here when the editor's content can't be turned into HTML, or the browser refuses the
    // item or the writing. The result of this second try is what decides whether the person is
    // told of a failure.
    return copyTextToClipboard(text)
  }
}
