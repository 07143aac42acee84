/*
 * Turns one change into a translated sentence: toChangeKey picks the message, and the name or
 * count, the new name and the places fill it.
 */
import type { TitleLine } from "#shared/desktop/computer-access/ChangeTitle.ts"
import { SivoForeignWords } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { Places } from "./Places.tsx"
import { toChangeKey } from "./toChangeKey.ts"

/** What would happen, as a wish: "Delete 3 files from ~/Downloads". */
export function ChangeLine({ change }: { readonly change: TitleLine }) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  const { noun, count, name, newName, place, from, innerFileCount } = change
  const what = name === null ? t("counted", { noun, count }) : <Quoted name={name} />
  // A null newName gives an empty quote here, but toChangeKey then leaves the "_as" and
  // "rename_to" keys out: a move with a new name reads "changes.move_as", one without reads
  // "changes.move".
  const toName = <Quoted name={newName ?? ""} />
  const toPlace = <Places {...place} />
  const fromPlace = from && <Places {...from} />
  return t.rich(`changes.${toChangeKey(change)}`, {
    what: () => what,
    new_name: () => toName,
    place: () => toPlace,
    from: () => fromPlace,
    files: innerFileCount
  })
}

function Quoted({ name }: { readonly name: string }) {
  const t = useTranslations("Chat.chat_input.local_folder.approval_prompt")
  return <SivoForeignWords>{t("name", { name })}</SivoForeignWords>
}
