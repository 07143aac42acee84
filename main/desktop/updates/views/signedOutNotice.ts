/*
 * Words the outcome of a check as a message box, with translated texts for the title line and a
 * type that sets failures apart. It looks only at the update's status, so the caller decides whose
 * check it was and when to ask.
 */
import type { MessageBox } from "#desktop-shell"
import { translate } from "../../../base/texts/index.ts"
import type { UpdateSnapshot } from "../UpdateSnapshot.ts"

export type SignedOutNotice = Pick<MessageBox, "type" | "title" | "message" | "detail">

/** The result of a check for somebody without pages to show it on. Null while there is none. */
export function signedOutNotice(update: UpdateSnapshot): SignedOutNotice | null {
  const title = "Oska"
  switch (update.status) {
    case "up-to-date":
      return {
        type: "info",
        title,
        message: translate("autoUpdater.upToDate.title"),
        detail: translate("autoUpdater.upToDate.message")
      }
    // Finding a version already settles the check, so the notice does not wait for the download to
    // end.
    case "available":
    case "downloading":
      return {
        type: "info",
        title,
        message: translate("autoUpdater.downloading.title"),
        detail: translate("autoUpdater.downloading.message")
      }
    case "error":
      return {
        type: "warning",
        title,
        message: translate(`autoUpdater.error.${update.kind}`),
        detail: update.message
      }
    // Covers a ready update too, not only the states in which a check is still open or impossible.
    default:
      return null
  }
}
