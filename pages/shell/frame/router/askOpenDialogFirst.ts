import { findOpenModals } from "../../../base/design-system/index.ts"
import { leaveOpenModal } from "../../../base/keybindings/index.ts"
import { goToHistoryEntry } from "../../../service/account-change/index.ts"

/** The mouse has a way back of its own, which reaches through dialogs. Gives the function that ends it. */
export function askOpenDialogFirst(): () => void {
  navigation.addEventListener("navigate", holdStep)
  return () => navigation.removeEventListener("navigate", holdStep)
}

function holdStep(event: NavigateEvent): void {
  const isStep = event.navigationType === "traverse" && event.userInitiated
  if (!isStep || !event.cancelable || findOpenModals().length === 0) return
  event.preventDefault()
  const { key } = event.destination
  leaveOpenModal((hasClosed) => hasClosed && goToHistoryEntry(key))
}
