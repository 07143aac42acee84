/*
 * Offers font families in a select and hands the chosen one to onChange. Where a text is being
 * edited, closing the list returns focus to the slide.
 */
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { focusSlide, textTools } from "../text/textTools.ts"
import { FONT_FAMILIES } from "./fontFamilies.ts"

interface FontSelectProps {
  /** Null where texts differ. */
  readonly typeface: string | null
  readonly onChange: (typeface: string) => unknown
}

export function FontSelect({ typeface, onChange }: FontSelectProps) {
  const t = useTranslations("SlidePanel")
  const { texts } = useOpenDeck().session
  // A typeface outside the list is put in front of it, so that the select can show it as chosen.
  const families =
    typeface === null || FONT_FAMILIES.includes(typeface)
      ? FONT_FAMILIES
      : [typeface, ...FONT_FAMILIES]
  return (
    <SivoSelect
      value={typeface ?? ""}
      onValueChange={(family) => {
        // The value that stands for differing texts is no font and must not reach onChange.
        if (family !== "") onChange(family)
      }}
    >
      <SivoSelectTrigger aria-label={t("font")} placeholder={t("choose")} className="w-38" />
      <SivoSelectContent
        {...textTools}
        onCloseAutoFocus={(event) => {
          // Without an open text the usual focus handling is left alone.
          if (!texts.session) return
          event.preventDefault()
          focusSlide()
        }}
      >
        {families.map((family) => (
          <SivoSelectItem key={family} value={family}>
            {family}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  )
}
