import type { ChangePlace, ChangePlaces } from "#shared/desktop/computer-access/ChangeTitle.ts"
import { SivoForeignWords } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

function Place({ kind, displayPath }: ChangePlace) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt.places")
  return kind === "folder" ? <SivoForeignWords dir="ltr">{displayPath}</SivoForeignWords> : t(kind)
}

/** Where changes happen: in one folder, or in several below it. */
export function Places({ folderCount, ...place }: ChangePlaces) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt.places")
  if (folderCount < 2) return <Place {...place} />
  return t.rich("several", { count: folderCount, ...toPlaceValues(place) })
}

/** What a sentence about a folder needs of it. */
export function toPlaceValues(place: ChangePlace) {
  const name = <Place {...place} />
  return { place: () => name }
}
