/*
 * Edits what the slides of a deck share: the background, the slide numbers, and the look of titles
 * and body texts. The values come from useDeckCommon, and each control sends its change as a deck
 * intent through useDeckChange; no copy is held here, so the controls follow the deck.
 * TemplateRows puts a font above LookRow, which slide numbers use alone, as they offer just size
 * and colour.
 */
import type { TextFormatPatch } from "#shared/records/presentations/choices.ts"
import {
  type SlideNumberPosition,
  slideNumberPositionSchema
} from "#shared/records/presentations/intents/slideIntents.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type {
  SlideState,
  TemplateTextStyle
} from "#shared/records/presentations/PresentationState.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSwitch
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ColorButton } from "../colors/ColorButton.tsx"
import { ColorPicker } from "../colors/ColorPicker.tsx"
import { FontSizeField } from "../menus/FontSizeField.tsx"
import { useDeckCommon } from "../session/DeckSessionContext.ts"
import { useDeckChange } from "../tools/useDeckChange.ts"
import { BackgroundRow } from "./BackgroundRow.tsx"
import { FontSelect } from "./FontSelect.tsx"
import { PanelRow, PanelSection } from "./PanelSection.tsx"

interface DeckSectionProps {
  /**
   * Needed by the background row for its width and height; the intents sent from here name no
   * slide.
   */
  readonly slide: SlideState
  readonly onReframe: () => void
}

/** What all slides have in common. */
export function DeckSection({ slide, onReframe }: DeckSectionProps) {
  const t = useTranslations("SlidePanel")
  const common = useDeckCommon()
  const change = useDeckChange()
  // This return has to stay below the hooks, because React expects the same hooks in the same
  // order on each render.
  if (!common) return null
  const { slideNumbers } = common
  // Each call carries just the field that was touched: the switch sends isShown alone, and
  // position and format stay out of the intent.
  const changeNumbers = (numbers: Omit<IntentOf<"deck.slideNumbers">, "kind">) =>
    change({ kind: "deck.slideNumbers", ...numbers })
  return (
    <>
      <PanelSection title={t("all_slides")}>
        <BackgroundRow
          slide={slide}
          background={common.background}
          onChange={(background) => change({ kind: "deck.background", background })}
          onReframe={onReframe}
        />
        <PanelRow label={t("numbers")}>
          <SivoSwitch
            aria-label={t("numbers")}
            checked={slideNumbers.isShown}
            onCheckedChange={(isShown) => void changeNumbers({ isShown })}
          />
        </PanelRow>
        {slideNumbers.isShown && (
          <>
            <PanelRow label={t("position")}>
              <SivoSelect
                value={slideNumbers.position}
                onValueChange={(position) =>
                  void changeNumbers({ position: position as SlideNumberPosition })
                }
              >
                <SivoSelectTrigger aria-label={t("position")} className="w-38" />
                <SivoSelectContent>
                  {slideNumberPositionSchema.options.map((position) => (
                    <SivoSelectItem key={position} value={position}>
                      {t(`positions.${position}`)}
                    </SivoSelectItem>
                  ))}
                </SivoSelectContent>
              </SivoSelect>
            </PanelRow>
            <LookRow
              label={t("look")}
              look={slideNumbers}
              onChange={(format) => changeNumbers({ format })}
            />
          </>
        )}
      </PanelSection>
      {(["title", "body"] as const).map((role) => (
        <PanelSection key={role} title={t(`all_texts.${role}`)}>
          <TemplateRows
            style={common[role]}
            onChange={(format) => change({ kind: "deck.textStyle", role, format })}
          />
        </PanelSection>
      ))}
    </>
  )
}

interface TemplateRowsProps {
  readonly style: TemplateTextStyle
  readonly onChange: (format: TextFormatPatch) => unknown
}

/**
 * Knows nothing of the role it edits. The caller adds title or body to the intent, and the patch
 * names only what changed, so picking a font gives typeface and nothing else.
 */
function TemplateRows({ style, onChange }: TemplateRowsProps) {
  const t = useTranslations("SlidePanel")
  return (
    <>
      <PanelRow label={t("font")}>
        <FontSelect typeface={style.typeface} onChange={(typeface) => onChange({ typeface })} />
      </PanelRow>
      <LookRow label={t("look")} look={style} onChange={onChange} />
    </>
  )
}

interface LookRowProps {
  readonly label: string
  /**
   * Narrowed to two fields, so that a template text style and the slide numbers both fit.
   */
  readonly look: Pick<TemplateTextStyle, "color" | "fontSize">
  readonly onChange: (format: TextFormatPatch) => unknown
}

/** Size and colour. */
function LookRow({ label, look, onChange }: LookRowProps) {
  const t = useTranslations("SlidePanel")
  // The stored colour is a bare hex value and is wrapped for the picker. Trying a colour has no
  // effect here, as onPreview is empty; a choice of no colour is dropped, so a text keeps the one
  // it has.
  const color = { kind: "srgb", hex: look.color } as const
  return (
    <PanelRow label={label}>
      <FontSizeField fontSize={look.fontSize} onChange={(fontSize) => onChange({ fontSize })} />
      <ColorPicker
        color={color}
        onPreview={() => {}}
        onChange={(chosen) => chosen && onChange({ color: chosen })}
      >
        <ColorButton label={t("text_color")} color={color} />
      </ColorPicker>
    </PanelRow>
  )
}
