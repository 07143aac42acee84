/*
 * A message action that puts the given text on the clipboard and shows by its icon and label that
 * it did.
 */
import {
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  useCopied
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MessageAction } from "../../../talk/messages/index.ts"

/** Copies what a message says, as it was written. */
export function CopyButton({ text }: { readonly text: string }) {
  const t = useTranslations("Bots.thread")
  const [isCopied, setCopied] = useCopied()
  // setCopied gets the result of the copying, so the check mark follows the outcome and not the
  // click.
  return (
    <MessageAction
      icon={isCopied ? IconCheck : IconCopy}
      label={t(isCopied ? "copied" : "copy")}
      onClick={async () => setCopied(await copyTextToClipboard(text))}
    />
  )
}
