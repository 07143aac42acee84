import {
  IconMsgContent,
  SivoButton,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SimplifiedAnnotationDraftForm } from "../../composer/index.ts"
import type { CanvasAnchors, CanvasAnchorType } from "../comments/canvasComments.ts"
import type { CanvasCommentState } from "../comments/useCanvasCommentState.ts"

interface CommentSelectionButtonProps<Type extends CanvasAnchorType> {
  readonly comments: CanvasCommentState<Type>
  /** What is selected. Null where that is nothing to talk about. */
  readonly readAnchor: () => CanvasAnchors[Type] | null
  /** A comment was made, or given up. */
  readonly onDone: () => void
}

/** In a menu above a selection: opens the box for a comment on it. */
export function CommentSelectionButton<Type extends CanvasAnchorType>({
  comments,
  readAnchor,
  onDone
}: CommentSelectionButtonProps<Type>) {
  const t = useTranslations("Chat.canvas.selection")
  const open = () => {
    const anchor = readAnchor()
    if (anchor) comments.selectCommentSelection(anchor)
  }
  const close = () => {
    comments.resetCommentUi()
    onDone()
  }
  const send = async (instruction: string) => {
    if (await comments.submitNewComment(instruction)) onDone()
    else toast.error(t("comment_not_sent"))
  }
  return (
    <SivoPopover open={comments.activeSelection !== null}>
      <SivoPopoverTrigger asChild>
        <SivoButton
          variant="ghost"
          size="sm"
          icon={IconMsgContent}
          // A press must not take the selection away before it is read.
          onPointerDown={(event) => event.preventDefault()}
          onClick={open}
        >
          {t("comment")}
        </SivoButton>
      </SivoPopoverTrigger>
      <SivoPopoverContent
        // Below it stands what the comment is about.
        side="top"
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        className="w-fit overflow-visible p-0 ring-0 shadow-none"
      >
        <SimplifiedAnnotationDraftForm
          onSubmit={(instruction) => {
            if (comments.addNewComment(instruction)) onDone()
          }}
          onSend={(instruction) => void send(instruction)}
          onCancel={close}
        />
      </SivoPopoverContent>
    </SivoPopover>
  )
}
