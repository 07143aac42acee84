import { randomUUID } from "node:crypto"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { ComputerNetwork, SignIn } from "#shared/service/bots/computer.ts"
import type { Clock } from "../../base/Clock.ts"
import type { CloudData } from "../../base/CloudData.ts"
import type { Bots } from "../Bots.ts"
import { type BrowserInput, type BrowserPicture, marketPage, press } from "./LiveBrowser.ts"

/** How long somebody drives who doesn't ask again. */
const holdMs = 60_000

/** The computer that one person's bots share: a browser for each, one terminal, the sign-ins of all. */
export class BotComputer {
  readonly id = randomUUID()
  readonly #data: CloudData
  readonly #bots: Bots
  readonly #clock: Clock

  constructor(data: CloudData, bots: Bots) {
    this.#data = data.within("computer")
    this.#bots = bots
    this.#clock = bots.clock
  }

  get signIns(): readonly SignIn[] {
    return this.#data.read<readonly SignIn[]>("sign-ins", [])
  }

  get network(): ComputerNetwork {
    return this.#data.read<ComputerNetwork>("network", { domains: null })
  }

  set network(network: ComputerNetwork) {
    this.#data.write("network", network)
  }

  /** Tells of every new picture, and of whatever else changes in that bot. */
  follow(botId: string, listener: () => void): () => void {
    const { changes } = this.#bots.store
    changes.on(botId, listener)
    return () => void changes.off(botId, listener)
  }

  pictureOf(botId: string): BrowserPicture {
    return this.#bots.store.find(botId)?.picture ?? marketPage("harbourmarket.example")
  }

  /** Until when its user drives it. Null when they don't. */
  heldUntil(botId: string): number | null {
    const driver = this.#bots.store.find(botId)?.state.browser?.driver
    return driver?.kind === "you" && driver.until > this.#clock.now() ? driver.until : null
  }

  get isHeld(): boolean {
    return this.#bots.store.ids.some((botId) => this.heldUntil(botId) !== null)
  }

  takeOver(botId: string): number {
    const until = this.#clock.now() + holdMs
    this.#setDriver(botId, { kind: "you", until })
    return until
  }

  /** The bot goes on, with what its user has done meanwhile. */
  giveBack(botId: string): void {
    this.#setDriver(botId, { kind: "nobody" })
    const inbox = (this.#bots.store.find(botId)?.state.inbox ?? []) as readonly InboxItem[]
    const asked = inbox.find(
      (item) => item.kind === "question" && item.status === "open" && item.computerAsk
    )
    if (!asked || this.pictureOf(botId).page !== "market") return
    const { inboxItemId } = asked
    const answer = { choice: null, text: "I have done it in your browser." }
    this.#bots.change(botId, (bot) => bot.settle(inboxItemId, { status: "answered", answer }))
    const settled = this.#bots.store
      .find(botId)!
      .state.inbox.find((item) => (item as InboxItem).inboxItemId === inboxItemId) as InboxItem
    this.#bots.resume(botId, inboxItemId, { settled })
  }

  /** What a hand on the keys does. Nothing, when it doesn't hold the browser. */
  press(botId: string, input: BrowserInput): void {
    if (this.heldUntil(botId) === null) return
    const picture = this.pictureOf(botId)
    const next = press(picture, input)
    if (next === null) return
    if (next !== "sent") {
      this.#bots.change(botId, (bot) => bot.browse(next))
      return
    }
    const site = new URL(picture.address).hostname
    if (picture.page === "sign_in") this.#signIn(botId, site, picture.values["name"]!)
    this.#bots.change(botId, (bot) => bot.browse(marketPage(site, "That worked.")))
  }

  /** False while somebody drives: they would lose what they are doing. */
  signOutEverywhere(): boolean {
    if (this.isHeld) return false
    this.#data.write("sign-ins", [])
    for (const { botId, picture } of this.#bots.store.all) {
      if (!picture) continue
      const site = new URL(picture.address).hostname
      this.#bots.change(botId, (bot) => bot.browse(marketPage(site)))
    }
    return true
  }

  #signIn(botId: string, site: string, account: string): void {
    const since = new Date(this.#clock.now()).toISOString()
    const signIn = { site, account, since, lastUsedAt: since, lastUsedBy: { botId } }
    this.#data.write("sign-ins", [...this.signIns.filter((one) => one.site !== site), signIn])
  }

  /** The computer is shared: the other bots hear who is at it, too. */
  #setDriver(botId: string, driver: BrowserDriver): void {
    this.#change(botId, driver)
    const held = this.#bots.store.ids.find((id) => this.heldUntil(id) !== null)
    const elsewhere: BrowserDriver = held
      ? { kind: "elsewhere", botId: held, until: this.heldUntil(held)! }
      : { kind: "nobody" }
    for (const id of this.#bots.store.ids) {
      if (this.heldUntil(id) === null) this.#change(id, elsewhere)
    }
  }

  #change(botId: string, driver: BrowserDriver): void {
    this.#bots.change(botId, (bot) => {
      const { browser } = bot.state
      if (browser) bot.change({ browser: { ...browser, driver } })
    })
  }
}
