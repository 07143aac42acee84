/*
 * Offers a warning that a document was changed elsewhere, and a view of both texts with a choice
 * between them. The warning merely reports the click through onCompare, so its parent decides when
 * the comparison is shown. The choice goes straight to the draft as "mine" or "theirs".
 */
import { SivoAlert, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TextDraft, SavedText } from "../../../service/text-drafts/index.ts"
import { DifferenceView } from "../versions/DifferenceView.tsx"

/** Somebody has written in the document while its user did. */
export function OtherTextAlert({ onCompare }: { readonly onCompare: () => void }) {
  const t = useTranslations("Knowledge.conflict")
  return (
    <SivoAlert status="warning" title={t("title")}>
      {t("description")}
      <SivoAlert.PrimaryAction onClick={onCompare}>{t("compare")}</SivoAlert.PrimaryAction>
    </SivoAlert>
  )
}

export interface CompareTextsProps {
  readonly draft: TextDraft
  /**
   * The user's own text, shown as the new side of the difference. What it adds to the other text
   * therefore appears as an addition.
   */
  readonly content: string
  /**
   * The text from elsewhere, shown as the old side.
   */
  readonly other: SavedText
  readonly path: string
}

/** Both texts in one, and the choice between them. */
export function CompareTexts({ draft, content, other, path }: CompareTextsProps) {
  const t = useTranslations("Knowledge.conflict")
  return (
    <DifferenceView
      oldContent={other.content}
      newContent={content}
      path={path}
      title={t("difference")}
      actions={
        <>
          <SivoButton size="sm" onClick={() => draft.choose("mine")}>
            {t("keep_mine")}
          </SivoButton>
          <SivoButton variant="secondary" size="sm" onClick={() => draft.choose("theirs")}>
            {t("take_theirs")}
          </SivoButton>
        </>
      }
    />
  )
}
