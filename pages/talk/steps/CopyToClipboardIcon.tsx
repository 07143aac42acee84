/*
 * Draws an icon button that copies the given text and then says in a toast whether that worked.
 */
import { copyTextToClipboard, IconCopy, SivoButton, toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"

export function CopyToClipboardIcon({ textToCopy }: { readonly textToCopy: string }) {
  const t = useTranslations("Chat.message")
  const copy = async () => {
    // The toast waits for the outcome of the copy, so success is not announced too early.
    if (await copyTextToClipboard(textToCopy)) toast.info(t("table_code_button_toast"))
    else toast.error(t("copy_error"))
  }
  return (
    <SivoButton
      variant="ghost"
      size="xs"
      mode="icon-only"
      icon={IconCopy}
      aria-label={t("copy_button_title")}
      onClick={() => void copy()}
    />
  )
}
