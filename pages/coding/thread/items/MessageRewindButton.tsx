import { IconPen } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MessageAction } from "../../../talk/messages/index.ts"

/** Takes the message back, to say it in other words. */
export function MessageRewindButton({ onRewind }: { readonly onRewind: () => void }) {
  const t = useTranslations("Code.session.thread.rewind")
  return <MessageAction icon={IconPen} label={t("button_title")} onClick={onRewind} />
}
