import type { Notice, Notifications } from "../interface/System.ts"
import { Bus, busItself } from "./bus/Bus.ts"

const daemon = {
  destination: "org.freedesktop.Notifications",
  path: "/org/freedesktop/Notifications",
  interface: "org.freedesktop.Notifications"
}

/** What a click on the notification itself is called on the bus. */
const openAction = "default"

/** Notifications of a Linux desktop. Its daemon may start, end and change while the app runs. */
export class BusNotifications implements Notifications {
  readonly #appName: string
  readonly #shown = new Map<number, () => void>()
  #bus: Promise<Bus> | null = null

  constructor(appName: string) {
    this.#appName = appName
  }

  /** Nobody has to allow them here. */
  async authorization(): Promise<"granted"> {
    return "granted"
  }

  async show({ title, body, icon = "", signal, onClick }: Notice): Promise<boolean> {
    try {
      const bus = await this.#connect()
      const [capabilities] = await bus.call<[readonly string[]]>(daemon, "GetCapabilities")
      if (signal?.aborted) return false
      const text = capabilities.includes("body-markup") ? escapeMarkup(body) : avoidMarkup(body)
      const actions = capabilities.includes("actions") ? [openAction, this.#appName] : []
      // No icon of its own, no older one to replace, no hints, and as long as the desktop likes.
      const content = [this.#appName, 0, icon, title, text, actions, {}, -1]
      const [id] = await bus.call<[number]>(daemon, "Notify", "susssasa{sv}i", content)
      if (onClick) this.#shown.set(id, onClick)
      const close = () => void bus.call(daemon, "CloseNotification", "u", [id]).catch(() => {})
      if (signal?.aborted) close()
      else signal?.addEventListener("abort", close, { once: true })
      return true
    } catch {
      // There is no bus, or nobody on it who shows notifications.
      return false
    }
  }

  #connect(): Promise<Bus> {
    this.#bus ??= this.#listen().catch((error: unknown) => {
      this.#bus = null
      throw error
    })
    return this.#bus
  }

  async #listen(): Promise<Bus> {
    const bus = await Bus.connect("session")
    await bus.listen(daemon, "ActionInvoked", (id: number) => this.#shown.get(id)?.())
    await bus.listen(daemon, "NotificationClosed", (id: number) => void this.#shown.delete(id))
    // The next daemon counts from 1 again, also for other programs.
    const forget = (): void => this.#shown.clear()
    await bus.listen(busItself, "NameOwnerChanged", forget, daemon.destination)
    return bus
  }
}

/** Some read markup without a word of it, and leave out all that looks like a tag, such as an address. */
function avoidMarkup(text: string): string {
  return text.replaceAll("<", "‹").replaceAll(">", "›")
}

/** Daemons read some HTML, and show a text with a lone "&" without any format. */
function escapeMarkup(text: string): string {
  return text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;")
}
