import { randomUUID } from "node:crypto"
import clipboardScript from "../in-page/clipboard.ts?script"
import type { ClipboardTexts } from "../in-page/clipboard.ts"
import type { Clipboard, ClipboardContent } from "../interface/System.ts"
import type { PageTarget } from "../pages/PageTargets.ts"
import type { ProfileSession } from "../session/ProfileSession.ts"

/**
 * Only pages reach the system's clipboard. This one is never shown, so that the app's own pages keep
 * their rights and the focus. The browser opens it as soon as it has any window.
 */
export class PageClipboard implements Clipboard {
  #session: ProfileSession
  #origin: string

  constructor(session: ProfileSession) {
    this.#session = session
    this.#origin = `https://clipboard.${session.addresses.domain}`
    const headers = { "content-type": "text/html" }
    session.serve(this.#origin, () => new Response("<!doctype html>", { headers }))
  }

  async read(): Promise<ClipboardContent> {
    const { png, ...texts } = (await this.#run("read()")) as ClipboardTexts
    return png === undefined ? texts : { ...texts, png: Buffer.from(png, "base64") }
  }

  async write({ png, ...texts }: ClipboardContent): Promise<void> {
    const content = png ? { ...texts, png: Buffer.from(png).toString("base64") } : texts
    await this.#run(`write(${JSON.stringify(content)})`)
  }

  async #run(call: string): Promise<unknown> {
    const page = await this.#openPage()
    try {
      const { result, exceptionDetails } = await page.session.send("Runtime.evaluate", {
        expression: `(() => { ${clipboardScript}\nreturn script.${call} })()`,
        awaitPromise: true,
        returnByValue: true
      })
      if (exceptionDetails) throw new Error(exceptionDetails.exception?.description)
      return result.value
    } finally {
      await page.protocol.send("Target.closeTarget", { targetId: page.targetId })
    }
  }

  async #openPage(): Promise<PageTarget> {
    const { process, targets } = await this.#session.browser()
    const { protocol } = process
    for (const name of ["clipboard-read", "clipboard-write"]) {
      const permission = { origin: this.#origin, permission: { name }, setting: "granted" } as const
      await protocol.send("Browser.setPermission", permission)
    }
    const url = `about:blank#${randomUUID()}`
    const adopted = new Promise<PageTarget>((resolve) => targets.expect(url, resolve))
    const { targetId } = await protocol.send("Target.createTarget", { url, hidden: true })
    await protocol.send("Target.attachToTarget", { targetId, flatten: true })
    const page = await adopted
    const { session } = page
    // The clipboard is for pages with the focus, which a hidden one never gets.
    await session.send("Emulation.setFocusEmulationEnabled", { enabled: true })
    await session.send("Page.enable")
    const isLoaded = new Promise((resolve) => session.on("Page.loadEventFired", resolve))
    await session.send("Page.navigate", { url: this.#origin })
    await isLoaded
    return page
  }
}
