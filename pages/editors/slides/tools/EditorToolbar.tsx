import { useSyncExternalStore } from "react"
import { alignSchema } from "#shared/records/presentations/choices.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import {
  IconArrowTurnLeft2,
  IconArrowTurnRight2,
  type IconComponent,
  IconDuplicate,
  IconGrid,
  IconPlus,
  IconTextAlignCenter,
  IconTextAlignJustify,
  IconTextAlignLeft,
  IconTextAlignRight,
  IconTextBold,
  IconTextItalic,
  IconTextSizeDecrease,
  IconTextSizeIncrease,
  IconTextUnderline,
  IconTrash,
  IconUnorderedList3,
  SivoButton,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { InsertTool } from "../insert/insertGeometry.ts"
import { InsertMenu } from "../insert/InsertMenu.tsx"
import { useSlideActions } from "../rail/useSlideActions.ts"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { PresentButton } from "./PresentButton.tsx"
import { useTextLook } from "./useTextLook.ts"

interface EditorToolbarProps {
  /** The slide that is worked on. Null in a deck without any. */
  readonly activeId: string | null
  readonly onSelect: (slideId: string) => void
  readonly onInsert: (tool: InsertTool) => void
  /** Shows all slides at once. */
  readonly onSort: () => void
}

const ALIGN_ICONS = {
  left: IconTextAlignLeft,
  center: IconTextAlignCenter,
  right: IconTextAlignRight,
  justify: IconTextAlignJustify
}

const STYLES = [
  ["bold", IconTextBold],
  ["italic", IconTextItalic],
  ["underline", IconTextUnderline]
] as const

/** In points. One step on is the next of them, beyond them a tenth. */
const FONT_SIZES = [8, 9, 10, 11, 12, 14, 16, 18, 20, 24, 28, 32, 36, 40, 44, 48, 54, 60, 72, 96]

const nextSize = (size: number, step: -1 | 1): number => {
  const known =
    step === 1 ? FONT_SIZES.find((one) => one > size) : FONT_SIZES.findLast((one) => one < size)
  return known ?? Math.max(1, Math.round(size * (step === 1 ? 1.1 : 0.9)))
}

/** Steps back and forth, slides, and how texts look. It leaves the open text its caret. */
export function EditorToolbar({ activeId, onSelect, onInsert, onSort }: EditorToolbarProps) {
  const t = useTranslations("Slides")
  const { session } = useOpenDeck()
  const { slides, undo, redo } = useDeck()
  const texts = useSyncExternalStore(session.texts.subscribe, session.texts.getSnapshot)

  const change = async (intent: PresentationIntent): Promise<void> => {
    const outcome = await session.applyIntent(intent).catch(() => "failed" as const)
    if (outcome === "deck-full") toast.error(t("deck_full"))
    if (outcome === "failed") toast.error(t("not_changed"))
  }
  const { onSlideAction, announcement } = useSlideActions(onSelect)
  const look = useTextLook((intent) => void change(intent))

  const size = look?.format.fontSize ?? null
  return (
    <div
      role="toolbar"
      aria-label={t("tools")}
      className="flex shrink-0 gap-1 overflow-x-auto border-b border-default p-1 [scrollbar-width:none]"
      // A press takes the focus from the text otherwise.
      onMouseDown={(event) => event.preventDefault()}
    >
      <p className="sr-only" aria-live="polite">
        {announcement}
      </p>
      <ToolButton
        icon={IconArrowTurnLeft2}
        label={t("undo")}
        isDisabled={!undo && !texts.undo}
        onPress={() => session.stepHistory("undo")}
      />
      <ToolButton
        icon={IconArrowTurnRight2}
        label={t("redo")}
        isDisabled={!redo && !texts.redo}
        onPress={() => session.stepHistory("redo")}
      />
      <PresentButton />
      <ToolButton
        icon={IconPlus}
        label={t("new_slide")}
        onPress={() =>
          void onSlideAction({ kind: "slide.add", afterSlideId: activeId, placement: "insert" })
        }
      />
      {activeId !== null && (
        <>
          <InsertMenu onChoose={onInsert} />
          <ToolButton
            icon={IconDuplicate}
            label={t("duplicate_slide")}
            onPress={() => void onSlideAction({ kind: "slide.duplicate", slideId: activeId })}
          />
          <ToolButton
            icon={IconTrash}
            label={t("delete_slide")}
            isDisabled={slides.length < 2}
            onPress={() => void onSlideAction({ kind: "slide.delete", slideId: activeId })}
          />
          <ToolButton
            icon={IconGrid}
            label={t("sort_slides")}
            isDisabled={slides.length < 2}
            onPress={onSort}
          />
        </>
      )}
      {look && (
        <>
          {STYLES.map(([style, icon]) => (
            <ToolButton
              key={style}
              icon={icon}
              label={t(style)}
              isPressed={look.format[style] === true}
              onPress={() => look.changeFormat({ [style]: !look.format[style] })}
            />
          ))}
          {size !== null && (
            <>
              <ToolButton
                icon={IconTextSizeDecrease}
                label={t("smaller")}
                onPress={() => look.changeFormat({ fontSize: nextSize(size, -1) })}
              />
              <ToolButton
                icon={IconTextSizeIncrease}
                label={t("larger")}
                onPress={() => look.changeFormat({ fontSize: nextSize(size, 1) })}
              />
            </>
          )}
          {alignSchema.options.map((align) => (
            <ToolButton
              key={align}
              icon={ALIGN_ICONS[align]}
              label={t(`align.${align}`)}
              isPressed={look.align === align}
              onPress={() => look.changeParagraphs({ align })}
            />
          ))}
          <ToolButton
            icon={IconUnorderedList3}
            label={t("bullets")}
            isPressed={look.isBulleted}
            onPress={() => look.changeParagraphs({ bulleted: !look.isBulleted })}
          />
        </>
      )}
    </div>
  )
}

interface ToolButtonProps {
  readonly icon: IconComponent
  readonly label: string
  /** Of what is on or off. */
  readonly isPressed?: boolean
  readonly isDisabled?: boolean
  readonly onPress: () => void
}

const ToolButton = ({ icon, label, isPressed, isDisabled, onPress }: ToolButtonProps) => (
  <SivoButton
    variant="ghost"
    size="sm"
    mode="icon-only"
    icon={icon}
    aria-label={label}
    title={label}
    aria-pressed={isPressed}
    isDisabled={isDisabled}
    onClick={onPress}
  />
)
