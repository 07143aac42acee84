/*
 * Warns about a name or description that was not stored and offers a way on. Its state comes from
 * the library's draft: if there is another version of the texts, the user picks one of the two,
 * and after an error the draft can be sent again.
 */
import type { Library } from "#shared/service/library.ts"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { splitTexts } from "./libraryDrafts.ts"
import { useLibraryDraft } from "./useLibraryTexts.ts"

/** Says when the service has not taken a new name or description, also while somebody still writes. */
export function LibraryTextsNotice({ library }: { readonly library: Library }) {
  const t = useTranslations("Libraries.library")
  const { draft, state } = useLibraryDraft(library)
  const { other, error, status } = state
  // Comes before the error, so that while two versions are waiting for a choice no plain retry is
  // offered.
  if (other) {
    // The draft holds both texts as one string. An empty description leaves only the name, with no
    // blank line below it.
    const { name, description } = splitTexts(other.content)
    return (
      <SivoAlert status="warning" title={t("changed_elsewhere")} className="mb-4">
        <p dir="auto" className="max-h-40 overflow-y-auto wrap-anywhere whitespace-pre-wrap">
          {description === "" ? name : `${name}\n${description}`}
        </p>
        <SivoAlert.PrimaryAction onClick={() => draft.choose("mine")}>
          {t("keep_mine")}
        </SivoAlert.PrimaryAction>
        <SivoAlert.SecondaryAction onClick={() => draft.choose("theirs")}>
          {t("take_theirs")}
        </SivoAlert.SecondaryAction>
      </SivoAlert>
    )
  }
  // An error does not show by itself: while the status is "idle" there is no notice.
  if (error === null || status === "idle") return null
  return (
    <SivoAlert status="warning" title={t("save_failed")} className="mb-4">
      <SivoAlert.PrimaryAction onClick={() => void draft.flush()}>
        {t("try_again")}
      </SivoAlert.PrimaryAction>
    </SivoAlert>
  )
}
