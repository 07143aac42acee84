/*
 * Draws the dark cover with the app's name, a headline and a list of features. It takes no props
 * and holds no state; its texts come from the startPage translations.
 */
import {
  IconBot,
  IconChatBubble,
  IconCode,
  IconSuitcase,
  SivoCustomColorLogo
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/**
 * The order here is the order on the page. Each name is also the React key and the stem of two
 * text keys: "chat" reads chat.name and chat.about, so a new entry needs both texts.
 */
const features = [
  { feature: "chat", Icon: IconChatBubble },
  { feature: "work", Icon: IconSuitcase },
  { feature: "code", Icon: IconCode },
  { feature: "bots", Icon: IconBot }
] as const

/** What the app is for, where the window has room for it. */
export function SignInCover() {
  const t = useTranslations("startPage")
  // Narrower than 960 pixels the section is hidden by CSS alone: it is still rendered.
  return (
    <section
      data-theme="dark"
      className="relative hidden min-h-0 flex-col overflow-hidden px-18 pt-10 pb-14 text-default min-[960px]:flex"
    >
      <div className="voice-page flex items-center gap-2.5 text-title-md font-strong">
        <SivoCustomColorLogo color="text-default" className="h-6.5 w-auto" />
        Oska
      </div>
      <h1 className="mt-auto mb-12 max-w-140 text-[66px]/[72px] text-balance">{t("title")}</h1>
      <ul className="max-w-140 border-t border-current/15">
        {features.map(({ feature, Icon }) => (
          <li
            key={feature}
            className="flex min-h-11 items-center border-b border-current/15 text-read-sm"
          >
            <Icon size={20} className="me-3 shrink-0" />
            <span className="w-22 shrink-0 font-strong">{t(`${feature}.name`)}</span>
            <span className="text-muted">{t(`${feature}.about`)}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
