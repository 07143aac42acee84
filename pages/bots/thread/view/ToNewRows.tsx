/*
 * Draws the buttons that float over a thread when its end is out of view. The last entry in view
 * is looked up among the entries, and countNewBelow counts from there with the time up to which
 * was read. The first button appears only if that yields a row to go to; the one to the end is
 * there regardless.
 */
import type { RefObject } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { FloatingSlotProps } from "../../../talk/scroll/index.ts"
import { ChatScrollToBottomButton } from "../../../talk/thread/index.ts"
import { countNewBelow, type NewBelow } from "../rows/newMarker.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import type { ThreadArrival } from "../stream/threadArrivals.ts"
import { useThreadHost } from "./ThreadHost.ts"
import { useLastInView } from "./useLastInView.ts"

interface ToNewRowsProps extends Pick<FloatingSlotProps, "scrollToEnd"> {
  readonly frame: RefObject<HTMLElement | null>
  readonly entries: readonly ThreadEntry[]
  readonly arrival: ThreadArrival
  readonly onShow: (entryId: string) => void
}

/** Says how much has come below what a reader looks at, and leads there. */
export function ToNewRows({ frame, entries, arrival, scrollToEnd, onShow }: ToNewRowsProps) {
  const t = useTranslations("Bots.thread")
  const { writing } = useThreadHost()
  const lastInView = useLastInView(frame)
  // This is -1 when nothing is known to be in view, or when that row is no longer among the
  // entries. Nothing counts as new then.
  const last = entries.findLastIndex(({ id }) => id === lastInView)
  const { count, rowId } = last === -1 ? nothingNew : countNewBelow(entries, last, arrival.readTo)
  // The buttons go when there is nothing more below, and the focus would go with them.
  const showNew = (entryId: string): void => {
    onShow(entryId)
    // The scroller outlives the buttons, so the focus is kept there. If it isn't found, the focus
    // isn't moved.
    frame.current?.querySelector<HTMLElement>("[data-chat-shell-scroll]")?.focus()
  }
  const goToEnd = (): void => {
    scrollToEnd()
    // At the end the user can go on writing, so the focus goes there and not to the scroller.
    writing.focus()
  }
  return (
    <div className="flex gap-2">
      {rowId !== null && (
        <SivoButton variant="secondary" shape="pill" onClick={() => showNew(rowId)}>
          {t("new_below", { count })}
        </SivoButton>
      )}
      <ChatScrollToBottomButton label={t("to_end")} onClick={goToEnd} />
    </div>
  )
}

const nothingNew: NewBelow = { count: 0, rowId: null }
