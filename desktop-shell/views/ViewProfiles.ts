import { readdir } from "node:fs/promises"
import { join } from "node:path"
import { COPIED_CHANNEL, PickerChannels, type PickerRequest } from "../in-page/views/messages.ts"
import watchCopies from "../in-page/views/watchCopies.ts?script"
import watchPickers from "../in-page/views/watchPickers.ts?script"
import type { Page } from "../interface/Page.ts"
import type { Appearance } from "../interface/System.ts"
import { ignore } from "../pages/PageTargets.ts"
import { Addresses } from "../server/Addresses.ts"
import { eraseFolder } from "../session/eraseFolder.ts"
import type { PrivateHosts } from "../session/PrivateHosts.ts"
import { ProfileSession } from "../session/ProfileSession.ts"
import { ChannelTable } from "../wire/ChannelTable.ts"
import { withinTime } from "../withinTime.ts"
import type { ShellView } from "./ShellView.ts"

export interface ViewProfilesSettings {
  /** Holds a folder for each profile. */
  readonly folder: string
  /** Of the app's own pages. */
  readonly domain: string
  readonly privateHosts: PrivateHosts
  readonly appearance: Appearance
  /** Of the sharpest display, where there are several: pixels for each of a page's. */
  readonly highestScale: () => number
}

/** A browser takes 200 MB, and half a second to start. */
const idleMs = 60_000
/** A browser that takes longer to end hangs. */
const eraseLimitMs = 10_000

/**
 * The profiles of embedded views. Each has its own cookies, storage and browser, and knows neither
 * the hosts nor the channels of the app: whatever a view shows, it finds no way to the app's pages.
 */
export class ViewProfiles {
  readonly #settings: ViewProfilesSettings
  readonly #sessions = new Map<string, ProfileSession>()
  readonly #views = new Map<ProfileSession, Set<ShellView>>()

  constructor(settings: ViewProfilesSettings) {
    this.#settings = settings
    settings.appearance.on("theme", (theme) => {
      for (const session of this.#sessions.values()) session.theme.show(theme)
    })
  }

  /** The same one for the same name, also after a restart of the app. */
  get(partition: string): ProfileSession {
    const session = this.#sessions.get(partition) ?? this.#create(partition)
    this.#sessions.set(partition, session)
    return session
  }

  /** Lets the browser of a profile run as long as it has views, and a little longer. */
  keepFor(session: ProfileSession, view: ShellView): void {
    const views = this.#views.get(session) ?? new Set()
    this.#views.set(session, views.add(view))
    view.once("closed", () => {
      views.delete(view)
      const endWhenIdle = () => {
        if (views.size === 0) session.rest().catch(ignore)
      }
      if (views.size === 0) setTimeout(endWhenIdle, idleMs).unref()
    })
  }

  /** Closes all views, and erases what their pages have kept, also before this start of the app. */
  async forget(): Promise<void> {
    const { folder } = this.#settings
    for (const views of this.#views.values()) for (const view of Array.from(views)) view.close()
    const isKnown = (name: string): boolean => this.#sessions.has(decodeURIComponent(name))
    const left = (await readdir(folder).catch(() => [])).filter((name) => !isKnown(name))
    const erased = Promise.all([
      ...Array.from(this.#sessions.values(), (session) => session.erase()),
      ...left.map((name) => eraseFolder(join(folder, name)))
    ])
    await withinTime(erased, eraseLimitMs)
  }

  async listProcesses(): ReturnType<ProfileSession["listProcesses"]> {
    const sessions = Array.from(this.#sessions.values(), (session) => session.listProcesses())
    return (await Promise.all(sessions)).flat()
  }

  async close(): Promise<void> {
    await Promise.all(Array.from(this.#sessions.values(), (session) => session.close()))
  }

  #create(partition: string): ProfileSession {
    const { folder, domain, privateHosts, appearance, highestScale } = this.#settings
    const ownDomain = `views.${domain}`
    const session = new ProfileSession(new Addresses(ownDomain), new ChannelTable(), {
      folder: join(folder, encodeURIComponent(partition)),
      // Its pictures are all that anybody sees of it.
      isHeadless: true,
      // Asked for each start: a browser draws no picture with more pixels than its display has.
      get switches() {
        const scale = ["force-device-scale-factor", String(highestScale())] as const
        return new Map([...privateHosts.browserSwitches, scale])
      },
      privateHosts
    })
    // New pages wait there for their first address.
    session.serve(`https://start.${ownDomain}`, () => new Response(null, { status: 404 }))
    session.addFrameScript({ id: "pickers", source: `${watchPickers}\nscript(desktopShell)` })
    session.addFrameScript({ id: "copies", source: `${watchCopies}\nscript(desktopShell)` })
    const viewOf = (sender: Page) =>
      Array.from(this.#views.get(session) ?? []).find(({ page }) => page === sender)
    session.channels.on(PickerChannels.OPEN, ({ sender, senderFrame }, request) => {
      if (senderFrame) viewOf(sender)?.openPicker(senderFrame, request as PickerRequest)
    })
    session.channels.on(COPIED_CHANNEL, ({ sender }, content) => viewOf(sender)?.copy(content))
    session.theme.show(appearance.theme)
    return session
  }
}
