import { IconHatGlasses } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Says what is different about a temporary chat, before anything is asked in it. */
export function TemporaryChatLandingGreeting() {
  const t = useTranslations("Chat.temporary")
  return (
    <>
      <IconHatGlasses
        aria-hidden
        size={55}
        className="icon-accent shrink-0 [@media(max-height:560px)]:hidden"
      />
      <div className="flex max-w-100 flex-col gap-1.5">
        <h1 className="text-title-lg text-balance">{t("new_chat_title")}</h1>
        <p className="text-ui-md text-balance text-muted">{t("new_chat_description")}</p>
      </div>
    </>
  )
}
