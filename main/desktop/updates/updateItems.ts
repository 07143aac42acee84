/*
 * Builds the menu entries for updates from the service's state at the moment of the call. Each
 * builder asks the bridge for the service again and returns a plain snapshot, so a menu has to be
 * rebuilt to show a later state. A click starts the matching effect of the service in the
 * background and does not wait for it. Without a ready service the entries are hidden and their
 * clicks do nothing.
 */
import { Effect } from "effect"
import type { MenuEntry } from "#desktop-shell"
import { translate, type MessageKey } from "../../base/texts/index.ts"
import { updateChannels } from "./channel/chooseChannel.ts"
import { updatesBridge } from "./initializeUpdates.ts"
import type { UpdateSnapshot } from "./UpdateSnapshot.ts"

/** The application menu's entries, as they are at the moment. One that has nothing to do is hidden. */
export const updateItems = {
  checkForUpdateItem: (): MenuEntry => {
    const service = updatesService()
    const update = service?.progress().update
    // Undefined for a status without a busy label, such as "error": the entry then keeps its usual
    // text and can be chosen, which allows another try.
    const busyLabel = update && busyLabels[update.status]
    // Once an update is ready this entry gives way to the one that restarts and installs, so the
    // two are not shown together.
    return {
      type: "action",
      label: translate(busyLabel ?? "menu.update.check"),
      isVisible: service?.canCheck() === true && update?.status !== "ready",
      isEnabled: !busyLabel,
      onClick: () => service && void Effect.runFork(service.requestCheckFromMenu)
    }
  },

  restartAndInstallItem: (): MenuEntry => {
    const service = updatesService()
    const update = service?.progress().update
    const isReady = update?.status === "ready"
    // The label is made even while the entry is hidden, and only a ready update has a version to
    // put into it.
    return {
      type: "action",
      label: translate("menu.update.restartAndInstall", { version: isReady ? update.version : "" }),
      isVisible: isReady,
      onClick: () => service && void Effect.runFork(service.quitAndInstall)
    }
  },

  releaseNotesItem: (): MenuEntry => {
    // Missing both when there is no service and when the service has no release notes to show;
    // either way the entry is hidden.
    const showReleaseNotes = updatesService()?.showReleaseNotes
    return {
      type: "action",
      label: translate("menu.update.releaseNotes"),
      isVisible: Boolean(showReleaseNotes),
      onClick: () => showReleaseNotes && void Effect.runFork(showReleaseNotes)
    }
  },

  /** Lets those who test versions choose how finished the next one is. */
  debugSubmenus: (): readonly MenuEntry[] => {
    const service = updatesService()
    if (!service?.canCheck()) return []
    const { own, current } = service.channels()
    // Both have to be "latest" to hide the choice. With `own` "latest" and `current` "beta" the
    // submenu stays, so there is a way back.
    if (own === "latest" && current === "latest") return []
    const entries = updateChannels.map((channel) => ({
      type: "checkbox" as const,
      label: translate(`menu.debug.updateChannel.${channel}`),
      isChecked: channel === current,
      onClick: () => void Effect.runFork(service.setChannel(channel))
    }))
    return [{ type: "submenu", label: translate("menu.debug.updateChannel.label"), entries }]
  }
}

/** The tray's entries: only those that have something to do. */
export const trayUpdateItems = (): readonly MenuEntry[] =>
  [updateItems.checkForUpdateItem(), updateItems.restartAndInstallItem()].filter(
    (item) => !("isVisible" in item) || item.isVisible
  )

/**
 * A status listed here also disables the check entry, so adding one changes more than the text.
 */
const busyLabels: Partial<Record<UpdateSnapshot["status"], MessageKey>> = {
  checking: "menu.update.checking",
  available: "menu.update.downloading",
  downloading: "menu.update.downloading",
  "deferred-during-recording": "menu.update.recording"
}

/**
 * Looks the bridge up on each call instead of keeping the service, as the entries may be asked for
 * before it is ready.
 */
function updatesService() {
  const bridge = updatesBridge()
  return bridge.status === "ready" ? bridge.service : null
}
