/*
 * Connects the comment state of a text document with the marks plugin in its editor. The comments
 * and the passage being commented on go to the plugin as one list, which is sent again only when
 * its content changes. A click on a number comes back through the plugin's callback and opens that
 * comment. The popover then stands at the number's button, and its form changes the comment's
 * instruction.
 */
import { useLayoutEffect } from "react"
import {
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { FileMarkdownBubbleMenuProps } from "../../../../editors/markdown-editor/index.ts"
import { SimplifiedAnnotationDraftForm } from "../../../composer/index.ts"
import type { CanvasCommentState } from "../useCanvasCommentState.ts"
import { createCommentMarks, markPassages, type MarkedPassage } from "./commentMarksPlugin.ts"

export interface CommentMarksProps extends Pick<FileMarkdownBubbleMenuProps, "editor"> {
  readonly comments: CanvasCommentState<"text">
}

/** Numbers the commented passages of a text. Behind each number stands its comment, which can be changed. */
export function CommentMarks({ editor, comments: state }: CommentMarksProps) {
  const t = useTranslations("Chat.canvas.selection")
  const { activeSelection, comments, openComment } = state
  // A callback with a new identity would make the effect below add the plugin again, and a new
  // plugin starts with no passages.
  const openBubble = useSivoStableCallback((id: string) => state.openCommentBubble(id))
  useLayoutEffect(() => editor.addPlugin(createCommentMarks(openBubble)), [editor, openBubble])

  // As one text: to mark them again would draw the editor's menu again, and this with it.
  const marked = JSON.stringify([
    ...comments.flatMap(({ id, anchor, instruction }, index): MarkedPassage[] => {
      if (anchor.type !== "text") return []
      // Counted over all comments, before those with another anchor are dropped. If the second of
      // three isn't on text, the marks show 1 and 3.
      const number = index + 1
      return [
        { passage: anchor, comment: { id, number, label: t("mark", { number, instruction }) } }
      ]
    }),
    // While a comment is written its field has the page's own selection.
    ...(activeSelection ? [{ passage: activeSelection }] : [])
  ])
  // Has to stay below the effect that adds the plugin. Effects of one component run in the order
  // they are written, and passages sent earlier would find no plugin to take them up.
  useLayoutEffect(() => {
    editor.dispatch(markPassages(editor.state, JSON.parse(marked) as MarkedPassage[]))
  }, [editor, marked])

  if (!openComment) return null
  const { id, instruction } = openComment
  // The popover's own handling of focus is prevented when it closes, so the editor is given the
  // focus here, after submitting as well as after cancelling.
  const close = () => {
    state.closeOpenCommentBubble()
    editor.focus()
  }
  const anchor = {
    // Looks for the button at each measurement, since the plugin may have drawn another one for
    // the same comment. Without a button or a view the result is an empty rectangle at 0, 0.
    getBoundingClientRect: () =>
      editor.view?.dom.querySelector(`[data-comment="${id}"]`)?.getBoundingClientRect() ??
      new DOMRect()
  }
  return (
    <SivoPopover open>
      <SivoPopoverAnchor virtualRef={{ current: anchor }} />
      <SivoPopoverContent
        side="top"
        updatePositionStrategy="always"
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        className="w-fit overflow-visible p-0 shadow-none ring-0"
      >
        <SimplifiedAnnotationDraftForm
          key={id}
          initialComment={instruction}
          onSubmit={(changed) => {
            state.changeOpenComment(changed)
            close()
          }}
          onCancel={close}
        />
      </SivoPopoverContent>
    </SivoPopover>
  )
}
