/*
 * Edits the letters and paragraphs of the texts in a TextLook and, for a single text, the box
 * around it. Font, size and colour go through changeFormat, alignment and bullets through
 * changeParagraphs, so the look settles which texts are meant. FrameRows goes its own way: it
 * builds intents for one shape and lays pending changes over the stored frame.
 */
import { alignSchema, type TextFramePatch } from "#shared/records/presentations/choices.ts"
import type {
  ElementState,
  SlideState,
  TextRole
} from "#shared/records/presentations/PresentationState.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSwitch,
  SivoToggleGroup,
  SivoToggleGroupItem
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ColorButton } from "../colors/ColorButton.tsx"
import { ColorPicker } from "../colors/ColorPicker.tsx"
import { FontSizeField } from "../menus/FontSizeField.tsx"
import { TEXT_ANCHOR_ICONS } from "../menus/icons.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { withPatches } from "../text/model/draftRuns.ts"
import { textTools } from "../text/textTools.ts"
import { ALIGN_ICONS } from "../tools/alignIcons.ts"
import { useDeckChange } from "../tools/useDeckChange.ts"
import { usePendingFormats } from "../tools/usePendingFormats.ts"
import type { TextLook } from "../tools/useTextLook.ts"
import { FontSelect } from "./FontSelect.tsx"
import { PanelRow, PanelSection } from "./PanelSection.tsx"

interface TextSectionProps {
  readonly slide: SlideState
  readonly look: TextLook
}

export function TextSection({ slide, look }: TextSectionProps) {
  const t = useTranslations("SlidePanel")
  const says = useTranslations("Slides")
  const { elements, format, align } = look
  // Frame settings are about one box. With two texts others holds one entry and the frame rows are
  // gone; they are also left out where the one shape has no text frame.
  const [shape, ...others] = elements
  return (
    <PanelSection title={t("letters")}>
      <PanelRow label={t("font")}>
        <FontSelect
          typeface={format.typeface}
          onChange={(typeface) => look.changeFormat({ typeface })}
        />
      </PanelRow>
      <PanelRow label={t("size")}>
        <FontSizeField
          fontSize={format.fontSize}
          onChange={(fontSize) => look.changeFormat({ fontSize })}
        />
      </PanelRow>
      <PanelRow label={t("color")}>
        <ColorPicker
          color={format.color}
          onPreview={look.previewColor}
          onChange={(color) => color && look.changeFormat({ color })}
        >
          <ColorButton label={t("text_color")} color={format.color} />
        </ColorPicker>
      </PanelRow>
      <PanelRow label={t("align")}>
        <SivoToggleGroup
          aria-label={t("align")}
          value={align ?? ""}
          onValueChange={(value) => void look.changeParagraphs({ align: alignSchema.parse(value) })}
        >
          {alignSchema.options.map((value) => {
            // JSX takes a capitalised name for a component, so the icon is put into one first.
            const Icon = ALIGN_ICONS[value]
            return (
              <SivoToggleGroupItem
                key={value}
                value={value}
                aria-label={says(`align.${value}`)}
                title={says(`align.${value}`)}
                className="px-1.5"
              >
                <Icon size={16} />
              </SivoToggleGroupItem>
            )
          })}
        </SivoToggleGroup>
      </PanelRow>
      <PanelRow label={says("bullets")}>
        <SivoSwitch
          aria-label={says("bullets")}
          checked={look.isBulleted}
          onCheckedChange={(bulleted) => void look.changeParagraphs({ bulleted })}
        />
      </PanelRow>
      {shape?.textFrame && others.length === 0 && (
        <FrameRows slide={slide} shape={shape} frame={shape.textFrame} />
      )}
    </PanelSection>
  )
}

/**
 * Derived from the element, so that anchor and autoFit keep to the values the state knows;
 * NonNullable drops the case of no frame.
 */
type TextFrame = NonNullable<ElementState["textFrame"]>

interface FrameRowsProps {
  readonly slide: SlideState
  readonly shape: ElementState
  readonly frame: TextFrame
}

/**
 * The order here is the order of the buttons. Each value is also a key of TEXT_ANCHOR_ICONS and
 * part of a translation key, so a new one needs an icon and a wording.
 */
const ANCHORS = ["top", "middle", "bottom"] as const
const AUTO_FITS = ["none", "shrinkText", "growBox"] as const
/**
 * Here none is a role to choose like the others. An element whose textRole is missing is a
 * different case and gets no role row.
 */
const ROLES: readonly TextRole[] = ["title", "subTitle", "body", "none"]

/** How a text stands in its box. */
function FrameRows({
  slide: { slideId, slideNumber },
  shape: { elementId, textRole },
  frame
}: FrameRowsProps) {
  const t = useTranslations("SlidePanel")
  const { session } = useOpenDeck()
  const change = useDeckChange()
  const { pendingFor, writePending } = usePendingFormats()
  // Shared by the lookup of pending changes and by both intents, so what is shown and what is sent
  // concern the same element.
  const target = { slideId, slideNumber, elementId }
  // Changes still under way are laid over the stored frame, so the controls need not wait for the
  // deck. With top stored and a pending patch of anchor middle, middle is shown, while autoFit
  // stays as stored.
  const { anchor, autoFit } = withPatches(
    frame,
    pendingFor([target]).map((pending) => pending.frame)
  )
  // The patch is handed over twice: to writePending, for showing it in the meantime, and in the
  // intent, for the deck itself. It holds just the field that was touched.
  const changeFrame = (patch: TextFramePatch): Promise<void> =>
    writePending({ elementIds: new Set([elementId]), frame: patch }, async () => {
      // What has been typed is committed and awaited first, so the frame change comes after it.
      // Should the commit reject, the frame change is not sent.
      await session.texts.commit()
      await change({ kind: "text.setFrame", target, patch })
    })
  // Goes to the deck without a pending value, so the select shows the old role until the deck has
  // the new one. It passes endsText, where changeFrame commits the text itself.
  const changeRole = (role: TextRole): Promise<void> =>
    change({ kind: "text.role", target, role }, { endsText: true })
  return (
    <>
      <PanelRow label={t("anchor")}>
        <SivoToggleGroup
          aria-label={t("anchor")}
          value={anchor}
          onValueChange={(value) => void changeFrame({ anchor: value as TextFrame["anchor"] })}
        >
          {ANCHORS.map((value) => {
            const Icon = TEXT_ANCHOR_ICONS[value]
            return (
              <SivoToggleGroupItem
                key={value}
                value={value}
                aria-label={t(`anchors.${value}`)}
                title={t(`anchors.${value}`)}
                className="px-1.5"
              >
                <Icon size={16} />
              </SivoToggleGroupItem>
            )
          })}
        </SivoToggleGroup>
      </PanelRow>
      <PanelRow label={t("auto_fit")}>
        <SivoSelect
          value={autoFit}
          onValueChange={(value) => void changeFrame({ autoFit: value as TextFrame["autoFit"] })}
        >
          <SivoSelectTrigger aria-label={t("auto_fit")} className="w-38" />
          <SivoSelectContent {...textTools}>
            {AUTO_FITS.map((value) => (
              <SivoSelectItem key={value} value={value}>
                {t(`auto_fits.${value}`)}
              </SivoSelectItem>
            ))}
          </SivoSelectContent>
        </SivoSelect>
      </PanelRow>
      {textRole && (
        <PanelRow label={t("role")}>
          <SivoSelect value={textRole} onValueChange={(role) => void changeRole(role as TextRole)}>
            <SivoSelectTrigger aria-label={t("role")} className="w-38" />
            <SivoSelectContent {...textTools}>
              {ROLES.map((role) => (
                <SivoSelectItem key={role} value={role}>
                  {t(`roles.${role}`)}
                </SivoSelectItem>
              ))}
            </SivoSelectContent>
          </SivoSelect>
        </PanelRow>
      )}
    </>
  )
}
