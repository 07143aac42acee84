/*
 * Draws a divider whose label is a dot and the translated word for new, with the day before them
 * when there is one. The wording of the day comes from dayLabel, which gets the current time and
 * the copy of the thread's host, so the divider has to stand under a ThreadHostContext.
 */
import { SivoDivider, SivoDividerLabel } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useNow } from "../../faces/index.ts"
import { dayLabel } from "../rows/catchUp.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** Reading has ended above it. */
export function NewLine({ day }: { readonly day: number | null }) {
  const t = useTranslations("Bots.thread")
  const { copy } = useThreadHost()
  const now = useNow()
  return (
    <div
      data-new-line=""
      className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] py-3"
    >
      <SivoDivider>
        <SivoDividerLabel>
          <span className="flex items-center gap-1.5">
            {day !== null && <span>{dayLabel(day, now, copy)}</span>}
            <span aria-hidden className="size-1.75 rounded-full bg-ribbon" />
            <span className="font-medium text-default">{t("new")}</span>
          </span>
        </SivoDividerLabel>
      </SivoDivider>
    </div>
  )
}
