/*
 * Turns the state of an undo into a translated label.
 */
import type { UndoStatus } from "#shared/desktop/computer-access/UndoRow.ts"
import { CHANGE_SET_UNDO_STATES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { useTranslations } from "../../base/i18n/index.ts"

const { undone, expired, unavailable } = CHANGE_SET_UNDO_STATES

/** What stands where nothing can be undone. */
export function StateLabel({ state }: Pick<UndoStatus, "state">) {
  const t = useTranslations("Chat.change_set_undo")
  // The states double as translation keys; one that is neither undone nor expired reads as
  // unavailable.
  return t(state === undone || state === expired ? state : unavailable)
}
