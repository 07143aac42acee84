import { IconChatBubblePlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSelection } from "../selection/useSelection.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { ToolButton } from "../tools/ToolButton.tsx"
import { commentSelection } from "./commentSelection.ts"

interface CommentButtonProps {
  /** The next drag on the slide marks a region. */
  readonly isChoosing: boolean
  readonly onChoosingChange: (isChoosing: boolean) => void
}

/** For a comment on what is selected, or on a region that is marked next. */
export function CommentButton({ isChoosing, onChoosingChange }: CommentButtonProps) {
  const t = useTranslations("SlideComments")
  const { comments } = useOpenDeck()
  const { slide, elements } = useSelection()
  if (!comments) return null
  const press = (): void => {
    if (slide && elements.length > 0) {
      void comments.selectRegion(commentSelection(slide, elements))
    } else onChoosingChange(!isChoosing)
  }
  return (
    <ToolButton
      icon={IconChatBubblePlus}
      label={t("comment")}
      aria-pressed={isChoosing}
      onClick={press}
    />
  )
}
