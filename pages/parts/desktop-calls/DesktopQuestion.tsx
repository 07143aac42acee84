import { SivoForeignWords } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { questionKeyOf, type DesktopCall } from "./readDesktopCall.ts"

/** Asks whether an agent may do it. The website comes first: the rest can be the page's own words. */
export function DesktopQuestion({ call }: { readonly call: DesktopCall }) {
  const t = useTranslations("Code.desktop_call")
  const { site, words } = call
  const quote = (text: string) => () => (
    <SivoForeignWords>{t("quoted", { words: text })}</SivoForeignWords>
  )
  return (
    <>
      {site !== null && <span className="block font-mono text-code font-regular">{site}</span>}
      {t.rich(`questions.${questionKeyOf(call)}`, {
        name: quote(words.name),
        text: quote(words.text)
      })}
    </>
  )
}
