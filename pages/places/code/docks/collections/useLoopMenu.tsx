/*
 * Turns a session's loops into a dock menu with one item for each loop, whose prompt serves as
 * both title and tooltip. Without loops the menu is still returned, but with the presence "none".
 */
import { useMemo } from "react"
import type { Loop } from "#shared/service/code/sessions.ts"
import { IconArrowRotateClockwise } from "../../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"
import type { PanelDockMenu } from "../../../../parts/panels/index.ts"
import { STEP_COLLECTION_MENU_IDS } from "./stepCollections.ts"

/** What the session asks itself again and again. */
export function useLoopMenu(loops: readonly Loop[]): PanelDockMenu {
  const t = useTranslations("Code.session.loops")
  const format = useFormatter()
  // Made anew when the loops, the translations or the formatter change, so the caller should pass
  // the same array while nothing has changed. A loop whose `nextFireAt` is null gets no `detail`
  // key at all.
  return useMemo(
    () => ({
      id: STEP_COLLECTION_MENU_IDS.loops,
      label: t("label"),
      icon: <IconArrowRotateClockwise size={16} />,
      count: loops.length,
      presence: loops.length > 0 ? "dock" : "none",
      items: loops.map(({ id, prompt, nextFireAt }) => ({
        key: id,
        title: prompt,
        tooltip: prompt,
        ...(nextFireAt !== null && {
          detail: t("next", {
            time: format.dateTime(nextFireAt, { dateStyle: "medium", timeStyle: "short" })
          })
        })
      }))
    }),
    [t, format, loops]
  )
}
