/*
 * Draws the tools above the slide: history, slide actions, and the look of texts and shapes.
 * EditorToolbar reads the deck and the text session, and hands presses to the session or to its
 * callbacks. LookTools asks useTextLook and useShapeLook for what can be changed, and disables the
 * tools whose look is null. The root holds the focus back on a press and carries the mark that
 * isTextTool looks for, so a text stays open while its look changes. Without an active slide only
 * undo, redo, presenting and adding a slide remain.
 */
import { type ReactNode, useSyncExternalStore } from "react"
import { alignSchema } from "#shared/records/presentations/choices.ts"
import {
  IconArrowTurnLeft2,
  IconArrowTurnRight2,
  IconBorder,
  IconDroplet,
  IconDuplicate,
  IconGrid,
  IconPlus,
  IconSidebarRight,
  IconText,
  IconTextBold,
  IconTextItalic,
  IconTextUnderline,
  IconTrash,
  IconUnorderedList3,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ColorButton } from "../colors/ColorButton.tsx"
import { ColorPicker } from "../colors/ColorPicker.tsx"
import type { InsertTool } from "../insert/insertGeometry.ts"
import { InsertMenu } from "../insert/InsertMenu.tsx"
import { FontSizeField } from "../menus/FontSizeField.tsx"
import { PresentationMenuRadioItem } from "../menus/PresentationMenuRadioItem.tsx"
import type { SlideActions } from "../rail/useSlideActions.ts"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import { focusSlide, textTools } from "../text/textTools.ts"
import { ALIGN_ICONS } from "./alignIcons.ts"
import { PresentButton } from "./PresentButton.tsx"
import { FillPicker, OutlinePicker } from "./ShapeColorPickers.tsx"
import { ToolButton } from "./ToolButton.tsx"
import { colorIn, useShapeLook } from "./useShapeLook.ts"
import { type TextLook, useTextLook } from "./useTextLook.ts"

interface EditorToolbarProps extends Pick<SlideActions, "onSlideAction"> {
  /** The slide that is worked on. Null in a deck without any. */
  readonly activeId: string | null
  /**
   * Gets the tool chosen in the insert menu. What is done with it is up to the caller.
   */
  readonly onInsert: (tool: InsertTool) => void
  /** Shows all slides at once. */
  readonly onSort: () => void
  /**
   * Stands among the slide tools, so it isn't drawn either while no slide is active.
   */
  readonly commentButton: ReactNode
  /**
   * Kept by the caller: the button shows it as pressed and asks for the change through
   * onPanelToggle.
   */
  readonly isPanelOpen: boolean
  readonly onPanelToggle: () => void
}

/**
 * Each name is used three ways: as a key of the format, as the key of the patch and as the name of
 * the label. The order is that of the buttons.
 */
const STYLES = [
  ["bold", IconTextBold],
  ["italic", IconTextItalic],
  ["underline", IconTextUnderline]
] as const

/** Steps back and forth, slides, and how texts and shapes look. It leaves the open text its caret. */
export function EditorToolbar({
  activeId,
  onSlideAction,
  onInsert,
  onSort,
  commentButton,
  isPanelOpen,
  onPanelToggle
}: EditorToolbarProps) {
  const t = useTranslations("Slides")
  const says = useTranslations("SlidePanel")
  const { session } = useOpenDeck()
  const { slides, undo, redo } = useDeck()
  // The deck and the open text have steps of their own. A button works as soon as either has one,
  // and the toolbar doesn't say which is meant: stepHistory gets the direction alone.
  const texts = useSyncExternalStore(session.texts.subscribe, session.texts.getSnapshot)
  // A new slide goes behind the active one, and afterSlideId is null in a deck without any.
  // Deleting and sorting take at least two slides, so the last one can't be deleted from here. The
  // buttons don't wait for the slide actions: void drops their promises.
  return (
    <div
      role="toolbar"
      aria-label={t("tools")}
      {...textTools}
      className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-1 border-b border-default p-1"
      // A press takes the focus from the text otherwise.
      onMouseDown={(event) => event.preventDefault()}
    >
      <div className="flex flex-wrap gap-0.5">
        <ToolButton
          icon={IconArrowTurnLeft2}
          label={t("undo")}
          isDisabled={!undo && !texts.undo}
          onClick={() => session.stepHistory("undo")}
        />
        <ToolButton
          icon={IconArrowTurnRight2}
          label={t("redo")}
          isDisabled={!redo && !texts.redo}
          onClick={() => session.stepHistory("redo")}
        />
        <PresentButton />
        <ToolButton
          icon={IconPlus}
          label={t("new_slide")}
          onClick={() =>
            void onSlideAction({ kind: "slide.add", afterSlideId: activeId, placement: "insert" })
          }
        />
        {activeId !== null && (
          <>
            <InsertMenu onChoose={onInsert} />
            <ToolButton
              icon={IconDuplicate}
              label={t("duplicate_slide")}
              onClick={() => void onSlideAction({ kind: "slide.duplicate", slideId: activeId })}
            />
            <ToolButton
              icon={IconTrash}
              label={t("delete_slide")}
              isDisabled={slides.length < 2}
              onClick={() => void onSlideAction({ kind: "slide.delete", slideId: activeId })}
            />
            <ToolButton
              icon={IconGrid}
              label={t("sort_slides")}
              isDisabled={slides.length < 2}
              onClick={onSort}
            />
            {commentButton}
            <ToolButton
              icon={IconSidebarRight}
              label={says("show")}
              aria-pressed={isPanelOpen}
              onClick={onPanelToggle}
            />
          </>
        )}
      </div>
      {activeId !== null && <LookTools />}
    </div>
  )
}

/** They stay where they are, also while there is nothing that they could change: the slide below never moves. */
function LookTools() {
  const t = useTranslations("Slides")
  const says = useTranslations("SlidePanel")
  // Null while there is no text to change, so each use below needs a fallback or does nothing
  // then.
  const text = useTextLook()
  const shape = useShapeLook()
  // Made apart from its picker, as it is drawn either way: inside the picker that it opens, or
  // alone and disabled when there is no text. The two buttons for shapes work the same way.
  const textColor = (
    <ColorButton
      label={says("text_color")}
      icon={IconText}
      color={text?.format.color ?? null}
      isDisabled={!text}
    />
  )
  // Having a shape isn't enough here: one that can't be filled gets the disabled button without a
  // picker.
  const fillColor = (
    <ColorButton
      label={says("fill_color")}
      icon={IconDroplet}
      color={colorIn(shape?.style.fill)}
      isDisabled={!shape?.canFill}
    />
  )
  // Needs no canFill: what can't be filled, such as a line, still has an outline to colour.
  const lineColor = (
    <ColorButton
      label={says("line_color")}
      icon={IconBorder}
      color={colorIn(shape?.style.outline)}
      isDisabled={!shape}
    />
  )
  // A style can be null, as where only some letters are bold. It isn't shown as pressed then, and
  // since !null is true, the first press turns it on for the whole text and the next one takes it
  // off. The text's picker can hand over null for no colour, which is dropped, while the pickers
  // for shapes make use of it.
  return (
    <div className="flex flex-wrap gap-0.5">
      <FontSizeField
        fontSize={text?.format.fontSize ?? null}
        isDisabled={!text}
        onChange={(fontSize) => text?.changeFormat({ fontSize })}
      />
      {STYLES.map(([style, icon]) => (
        <ToolButton
          key={style}
          icon={icon}
          label={t(style)}
          aria-pressed={text?.format[style] === true}
          isDisabled={!text}
          onClick={() => void text?.changeFormat({ [style]: !text.format[style] })}
        />
      ))}
      {text ? (
        <ColorPicker
          color={text.format.color}
          onPreview={text.previewColor}
          onChange={(color) => color && text.changeFormat({ color })}
        >
          {textColor}
        </ColorPicker>
      ) : (
        textColor
      )}
      <AlignMenu text={text} />
      <ToolButton
        icon={IconUnorderedList3}
        label={t("bullets")}
        aria-pressed={text?.isBulleted ?? false}
        isDisabled={!text}
        onClick={() => void text?.changeParagraphs({ bulleted: !text.isBulleted })}
      />
      {shape?.canFill ? <FillPicker look={shape}>{fillColor}</FillPicker> : fillColor}
      {shape ? <OutlinePicker look={shape}>{lineColor}</OutlinePicker> : lineColor}
    </div>
  )
}

/**
 * The menu's content carries the text tools' mark itself, so that the focus counts as being in a
 * tool wherever the menu is attached. The radio group hands back a plain string, which the schema
 * turns into an alignment, or throws.
 */
function AlignMenu({ text }: { readonly text: TextLook | null }) {
  const t = useTranslations("Slides")
  const says = useTranslations("SlidePanel")
  // Only the icon falls back to left, without a text or where paragraphs differ. The group's value
  // doesn't, so the menu claims no alignment that they don't share.
  const AlignIcon = ALIGN_ICONS[text?.align ?? "left"]
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <ToolButton icon={AlignIcon} label={says("align")} isDisabled={!text} />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        {...textTools}
        className="min-w-40"
        onCloseAutoFocus={(event) => {
          // The focus would go back to the trigger otherwise, and the next letters wouldn't reach
          // the text.
          event.preventDefault()
          focusSlide()
        }}
      >
        <SivoDropdownMenuRadioGroup
          value={text?.align ?? ""}
          onValueChange={(align) =>
            void text?.changeParagraphs({ align: alignSchema.parse(align) })
          }
        >
          {alignSchema.options.map((align) => (
            <PresentationMenuRadioItem key={align} value={align}>
              {t(`align.${align}`)}
            </PresentationMenuRadioItem>
          ))}
        </SivoDropdownMenuRadioGroup>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
