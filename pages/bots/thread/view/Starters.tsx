import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useThreadHost } from "./ThreadHost.ts"

const starters = ["help", "find_out", "watch", "every_morning"] as const

/** What one can say to a bot with which nobody has spoken yet. Texts that end with a blank are for the user to finish. */
export function Starters() {
  const t = useTranslations("Bots.thread.starters")
  const { writing } = useThreadHost()
  return (
    <div
      role="group"
      aria-label={t("label")}
      data-testid="oska-bot-starters"
      className="flex flex-wrap justify-center gap-2 px-4 pb-8"
    >
      {starters.map((starter) => {
        const text = t(starter)
        const words = text.trim()
        return (
          <SivoButton
            key={starter}
            variant="secondary"
            size="sm"
            aria-label={words}
            onClick={() => {
              writing.insert(words)
              writing.focus()
            }}
          >
            {text.endsWith(" ") ? `${words}…` : words}
          </SivoButton>
        )
      })}
    </div>
  )
}
