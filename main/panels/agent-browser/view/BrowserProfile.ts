import { readFileSync } from "node:fs"
import type { ChannelEvent, Download, Page, Session } from "#desktop-shell"
import { isBlockedBrowserNetworkUrl } from "#shared/desktop/links/index.ts"
import {
  BROWSER_FAVICON_METADATA_CHANNEL,
  BROWSER_NAVIGATION_CHANNEL
} from "#shared/desktop/modules/browser/frameMessages.ts"

/** A view, for the profile that it shares with all others. */
export interface ProfileView {
  readonly page: Page
  /** Whether a file may come from the page now: one each time that the user has done something there. */
  readonly takeDownload: () => boolean
  readonly reload: () => void
  readonly hearNavigation: (shortcut: unknown) => void
  readonly hearFaviconMetadata: (event: ChannelEvent, question: unknown, links: unknown) => void
}

export interface BrowserProfileOptions {
  /** Of the script that runs in each document before the page's own. */
  readonly frameScriptPath: string
  /** Keeps a file that the user has asked for. */
  readonly keepDownload: (download: Download) => void
  /** A file that nobody has asked for is not kept. */
  readonly tellRefusedDownload: (download: Download) => void
}

const profiles = new WeakMap<Session, BrowserProfile>()

/** Cookies, storage and rules of all pages that one account has in the browser. */
export class BrowserProfile {
  readonly views = new Set<ProfileView>()
  readonly session: Session

  /** The same one each time. */
  static of(session: Session, options: BrowserProfileOptions): BrowserProfile {
    const profile = profiles.get(session) ?? new BrowserProfile(session, options)
    profiles.set(session, profile)
    return profile
  }

  private constructor(session: Session, options: BrowserProfileOptions) {
    const { frameScriptPath, keepDownload, tellRefusedDownload } = options
    this.session = session
    if (!session.frameScripts.some(({ id }) => id === frameScriptPath)) {
      const source = readFileSync(frameScriptPath, "utf8")
      session.addFrameScript({ id: frameScriptPath, source })
    }
    session.refuseRequests(isBlockedBrowserNetworkUrl)
    session.channels.on(BROWSER_NAVIGATION_CHANNEL, ({ sender }, shortcut) => {
      this.#viewOf(sender)?.hearNavigation(shortcut)
    })
    session.channels.on(BROWSER_FAVICON_METADATA_CHANNEL, (event, question, links) => {
      this.#viewOf(event.sender)?.hearFaviconMetadata(event, question, links)
    })
    session.on("will-download", (download, event) => {
      const view = Array.from(this.views).find(({ page }) => page.id === download.pageId)
      // Neither a page by itself nor the assistant puts files on this machine.
      if (view?.takeDownload()) keepDownload(download)
      else {
        event.preventDefault()
        tellRefusedDownload(download)
      }
    })
  }

  /** Signs out everywhere. Pages that are open load again. */
  async clearData(): Promise<void> {
    await this.session.forget()
    for (const view of this.views) view.reload()
  }

  #viewOf(page: Page): ProfileView | undefined {
    return Array.from(this.views).find((view) => view.page === page)
  }
}
