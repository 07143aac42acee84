import type { App } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import { translate } from "../../../base/texts/index.ts"

const logger = getLogger("start-up")

/** What other subsystems do for the offer. */
export interface MoveAreas {
  /** Whether it was ever made. */
  readonly wasOffered: () => boolean
  readonly markOffered: () => void
  readonly trackChoice: (choice: "accepted" | "declined") => void
  /** Asks all who may want the app to go on. */
  readonly confirmQuit: () => Promise<boolean>
  readonly saveBeforeQuit: () => Promise<void>
}

/** The folder from which a Mac starts its apps. */
export interface ApplicationsFolder {
  readonly hasApp: () => boolean
  /** Ends the app and starts it there. False when it stays where it is. */
  readonly moveApp: () => boolean
}

/** Offers once to move an app that runs from where it was downloaded. */
export async function offerMoveToApplications(
  { wasOffered, markOffered, trackChoice, confirmQuit, saveBeforeQuit }: MoveAreas,
  app: Pick<App, "isPackaged" | "name" | "showMessageBox">,
  folder: ApplicationsFolder,
  platform = process.platform
): Promise<void> {
  if (platform !== "darwin" || !app.isPackaged || folder.hasApp() || wasOffered()) return
  markOffered()
  try {
    const appName = app.name
    const answer = await app.showMessageBox(null, {
      type: "question",
      title: appName,
      message: translate("moveToApplications.title", { appName }),
      detail: translate("moveToApplications.message", { appName }),
      buttons: [translate("moveToApplications.move"), translate("moveToApplications.notNow")],
      defaultButton: 0,
      cancelButton: 1
    })
    const isAccepted = answer === 0
    trackChoice(isAccepted ? "accepted" : "declined")
    if (!isAccepted) return
    if (await confirmQuit()) {
      await saveBeforeQuit()
      if (folder.moveApp()) return
    }
    logger.warn("The app was not moved to Applications")
  } catch (error) {
    logger.error("The app could not be moved to Applications", { error })
  }
}
