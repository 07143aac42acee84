import type { Protocol, ProtocolSession } from "../browser/Protocol.ts"
import type { ThemeName } from "../interface/System.ts"

/** Makes every document see a theme of our choice instead of the system's. */
export class PageTheme {
  #theme: ThemeName | null = null
  #sessions = new Map<string, ProtocolSession>()

  /** From now on each new page and frame of this browser gets the theme before it starts. */
  follow(protocol: Protocol): void {
    protocol.on("Target.attachedToTarget", ({ sessionId }) => {
      const session = protocol.session(sessionId)
      this.#sessions.set(sessionId, session)
      if (this.#theme) this.#apply(session)
    })
    protocol.on("Target.detachedFromTarget", ({ sessionId }) => this.#sessions.delete(sessionId))
  }

  /** Null shows the system's. */
  show(theme: ThemeName | null): void {
    this.#theme = theme
    for (const session of this.#sessions.values()) this.#apply(session)
  }

  #apply(session: ProtocolSession): void {
    const features = this.#theme ? [{ name: "prefers-color-scheme", value: this.#theme }] : []
    // A browser that has ended takes its sessions along without a word.
    session.send("Emulation.setEmulatedMedia", { features }).catch(() => {
      this.#sessions.delete(session.id)
    })
  }
}
