import { join } from "node:path"
import type { Appearance } from "../interface/System.ts"
import { ignore } from "../pages/PageTargets.ts"
import { Addresses } from "../server/Addresses.ts"
import type { PrivateHosts } from "../session/PrivateHosts.ts"
import { ProfileSession } from "../session/ProfileSession.ts"
import { ChannelTable } from "../wire/ChannelTable.ts"
import type { ShellView } from "./ShellView.ts"

export interface ViewProfilesSettings {
  /** Holds a folder for each profile. */
  readonly folder: string
  /** Of the app's own pages. */
  readonly domain: string
  readonly privateHosts: PrivateHosts
  readonly appearance: Appearance
}

/** A browser takes 200 MB, and half a second to start. */
const idleMs = 60_000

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

  async close(): Promise<void> {
    await Promise.all(Array.from(this.#sessions.values(), (session) => session.close()))
  }

  #create(partition: string): ProfileSession {
    const { folder, domain, privateHosts, appearance } = this.#settings
    const ownDomain = `views.${domain}`
    const session = new ProfileSession(new Addresses(ownDomain), new ChannelTable(), {
      folder: join(folder, encodeURIComponent(partition)),
      // Its pictures are all that anybody sees of it.
      isHeadless: true,
      switches: new Map(privateHosts.browserSwitches),
      privateHosts
    })
    // New pages wait there for their first address.
    session.serve(`https://start.${ownDomain}`, () => new Response(null, { status: 404 }))
    session.theme.show(appearance.theme)
    return session
  }
}
