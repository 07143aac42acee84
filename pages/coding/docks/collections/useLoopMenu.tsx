/*
 * Turns the loops of a session into a menu of the dock, from which they can also be created and
 * edited. The loops come from the session's record rather than from its streamed state. Without
 * controls the menu still lists them, but has no action in its header and no rows that can be
 * chosen.
 */
import { useMemo } from "react"
import type { CodeSession, Loop } from "#shared/service/code/sessions.ts"
import { IconArrowRotateClockwise, IconPlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelDockMenu } from "../../../panels/dock/index.ts"
import { LoopNextRun, useSessionLoopControls } from "../../loops/index.ts"
import { useSessionReadOnly } from "../../session/index.ts"
import { STEP_COLLECTION_MENU_IDS } from "./stepCollections.ts"

/**
 * Shared, so that the memo's dependency stays the same while the session is unknown.
 */
const noLoops: readonly Loop[] = []

/** What the session asks itself again and again. One that can only be read keeps its loops as they are. */
export function useLoopMenu(session: CodeSession | undefined): PanelDockMenu {
  const t = useTranslations("Code.session.loops")
  const isReadOnly = useSessionReadOnly(session) !== null
  const ofPage = useSessionLoopControls()
  // Null for either of two reasons: the session is read-only, or the page offers no loop controls.
  // Everything below has to check just this value.
  const controls = isReadOnly ? null : ofPage
  const loops = session?.loops ?? noLoops
  // None runs while its session is archived.
  const isAtRest = session?.isArchived === true
  return useMemo(
    () => ({
      id: STEP_COLLECTION_MENU_IDS.loops,
      label: t("label"),
      icon: <IconArrowRotateClockwise size={16} />,
      count: loops.length,
      presence: loops.length > 0 ? "dock" : "none",
      headerAction: controls
        ? {
            label: t("new"),
            icon: <IconPlus size={16} />,
            onSelect: () => controls.openNew({ prompt: "" })
          }
        : undefined,
      items: loops.map((loop) => ({
        key: loop.id,
        title: loop.prompt,
        tooltip: loop.prompt,
        ...(loop.nextFireAt !== null &&
          !isAtRest && { detail: <LoopNextRun timestamp={loop.nextFireAt} /> }),
        ...(controls && { onSelect: () => controls.openEdit(loop) })
      }))
    }),
    [t, controls, loops, isAtRest]
  )
}
