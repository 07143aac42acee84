/*
 * Tells someone who was away how many messages came in the meantime and lists what still waits for
 * them. The catch-up arrives already worked out, and the card only puts it into words. Pressing a
 * row hands the entry id of that ask to the thread's host, which shows it.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { trayRowTitle, useAskTexts } from "../../asks/index.ts"
import { useNow } from "../../faces/index.ts"
import { sinceLabel, type CatchUp } from "../rows/catchUp.ts"
import { askEntryId } from "../rows/inlineAsks.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** What somebody has missed who was away for long, and what is needed of them. */
export function CatchUpCard({ catchUp }: { readonly catchUp: CatchUp }) {
  const t = useTranslations("Bots.thread.catch_up")
  const asks = useAskTexts()
  const { botName, copy, showEntry } = useThreadHost()
  const { messages, since, waiting } = catchUp
  // The sentence is there in every case, the list only when something waits. useNow is a hook, so
  // it has to stay in the part that is rendered unconditionally.
  return (
    <section
      data-testid="oska-catch-up"
      className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] pb-3 text-ui-sm"
    >
      <p className="wrap-anywhere text-muted">
        {t("title", { bot: botName, count: messages, since: sinceLabel(since, useNow(), copy) })}
      </p>
      {waiting.length > 0 && (
        <>
          <p className="pt-2">{t("waiting", { count: waiting.length })}</p>
          <ul>
            {waiting.map((item) => (
              <li key={item.inboxItemId}>
                <SivoButton
                  variant="ghost"
                  className="-ms-2.75 max-w-full"
                  onClick={() => showEntry(askEntryId(item))}
                >
                  <bdi className="truncate">{trayRowTitle(item, botName, asks)}</bdi>
                </SivoButton>
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}
