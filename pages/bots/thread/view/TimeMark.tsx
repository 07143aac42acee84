/*
 * Draws a divider labelled with the day of a given time. The label also depends on the current
 * time from useNow, so its words can change while the given time stays the same.
 */
import { SivoDivider, SivoDividerLabel } from "../../../base/design-system/index.ts"
import { useNow } from "../../faces/index.ts"
import { dayLabel } from "../rows/catchUp.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** A new day begins. */
export function TimeMark({ at }: { readonly at: number }) {
  const { copy } = useThreadHost()
  return (
    <div
      data-testid="oska-bot-time-mark"
      className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] py-3"
    >
      <SivoDivider>
        <SivoDividerLabel>{dayLabel(at, useNow(), copy)}</SivoDividerLabel>
      </SivoDivider>
    </div>
  )
}
