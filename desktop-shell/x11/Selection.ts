import type { XClient, XEvent, XProperty } from "x11"
import type { AtomName, Connection } from "./Connection.ts"

/** What a selection holds, by the atom of each form in which programs can have it. */
export type SelectionContent = ReadonlyMap<number, XProperty>

/** These ask for something else than the content; some even change it. */
const noForms: readonly AtomName[] = [
  "DELETE",
  "INSERT_PROPERTY",
  "INSERT_SELECTION",
  "MULTIPLE",
  "SAVE_TARGETS",
  "TARGETS",
  "TIMESTAMP"
]

/** In bytes. The server takes no request of 256 KB. */
const largestPart = 200_000
/** In bytes. A picture comes in a dozen forms, the best ones first. */
const largestContent = 64_000_000
/** The other program may hang. */
const answerLimitMs = 500
const readLimitMs = 1500

const propertyEvents = 0x400000
/** What became of a property. */
const written = 0
const deleted = 1

/** The clipboard, or what is marked at the moment, as the server's programs give it to each other. */
export class Selection {
  readonly #connection: Connection
  readonly #client: XClient
  readonly #name: number
  /** Never shown: programs talk to windows. */
  readonly #window: number
  #owner = 0
  #ours: SelectionContent | null = null
  #onAsked: ((requestor: number, form: number) => void) | undefined
  /** Of another program, until there is something else. */
  #read: Promise<SelectionContent> | null = null

  constructor(connection: Connection, name: "CLIPBOARD" | "PRIMARY") {
    this.#connection = connection
    this.#client = connection.client
    this.#name = connection.atom(name)
    this.#window = this.#client.AllocID()
    const values = { eventMask: propertyEvents }
    this.#client.CreateWindow(this.#window, connection.root, 0, 0, 1, 1, 0, 0, 0, 0, values)
    this.#client.require("fixes", (error, fixes) => {
      if (!error) fixes.SelectSelectionInput(this.#window, this.#name, 1)
    })
    connection.onEvent((event) => this.#hear(event))
  }

  get isOurs(): boolean {
    return this.#owner === this.#window
  }

  /** Everything, as far as the program that has it answers in time. */
  read(): Promise<SelectionContent> {
    if (this.isOurs && this.#ours) return Promise.resolve(this.#ours)
    this.#read ??= this.#readAll()
    return this.#read
  }

  /** Gives this to whoever asks, until somebody copies something else. */
  offer(content: SelectionContent, onAsked?: (requestor: number, form: number) => void): void {
    this.#ours = content
    this.#onAsked = onAsked
    this.#read = null
    this.#owner = content.size > 0 ? this.#window : 0
    this.#client.SetSelectionOwner(this.#owner, this.#name, 0)
  }

  #hear(event: XEvent): void {
    if (event.selection !== this.#name) return
    if (event.name === "SelectionRequest") void this.#answer(event)
    // The server's news of an owner has the same name as a program's answer.
    else if (event.name === "SelectionNotify" && event.window === this.#window) {
      this.#owner = event.owner
      if (!this.isOurs) void this.#forget()
    }
  }

  async #forget(): Promise<void> {
    this.#read = null
    // The news may be older than our last offer.
    await this.#connection.heardAll()
    if (!this.isOurs) this.#ours = null
  }

  /** Leaves it to the desktop's keeper of clipboards, where there is one. Ours ends with the app. */
  async handOver(): Promise<void> {
    const keeper = this.#connection.atom("CLIPBOARD_MANAGER")
    const hasKeeper = await new Promise<boolean>((resolve) =>
      this.#client.GetSelectionOwner(keeper, (error, owner) => resolve(!error && owner !== 0))
    )
    if (!this.isOurs || !hasKeeper) return
    const request = this.#connection.atom("SAVE_TARGETS")
    const saved = this.#next(
      ({ name, requestor, target }) =>
        name === "SelectionNotify" && requestor === this.#window && target === request
    )
    this.#write(this.#window, request, this.#forms())
    this.#client.ConvertSelection(this.#window, keeper, request, request, 0)
    await saved
  }

  async #answer({ requestor, target, property: asked, time }: XEvent): Promise<void> {
    const property = asked || target
    const isAboutSeveral = target === this.#connection.atom("MULTIPLE")
    const isGiven = isAboutSeveral
      ? await this.#giveSeveral(requestor, property)
      : this.#give(requestor, target, property)
    this.#client.SendEvent(requestor, 0, 0, {
      name: "SelectionNotify",
      time,
      requestor,
      selection: this.#name,
      target,
      property: isGiven ? property : 0
    })
    this.#onAsked?.(requestor, target)
  }

  /** The property names forms, each with the property where it is to stand. */
  async #giveSeveral(requestor: number, property: number): Promise<boolean> {
    const wanted = await this.#look(requestor, property)
    if (!wanted) return false
    for (let at = 0; at + 8 <= wanted.data.length; at += 8) {
      const [form, place] = [wanted.data.readUInt32LE(at), wanted.data.readUInt32LE(at + 4)]
      if (!this.#give(requestor, form, place)) wanted.data.writeUInt32LE(0, at + 4)
    }
    this.#write(requestor, property, wanted)
    return true
  }

  #give(requestor: number, form: number, property: number): boolean {
    const isAboutForms = form === this.#connection.atom("TARGETS")
    const found = isAboutForms ? this.#forms() : this.#ours?.get(form)
    if (!found) return false
    if (found.data.length > largestPart) void this.#writeInParts(requestor, property, found)
    else this.#write(requestor, property, found)
    return true
  }

  #forms(): XProperty {
    const forms = [this.#connection.atom("TARGETS"), ...(this.#ours?.keys() ?? [])]
    return {
      type: this.#client.atoms.ATOM,
      format: 32,
      data: Buffer.from(Uint32Array.from(forms).buffer)
    }
  }

  /** Each part goes out when the other program has taken the one before; an empty one is the end. */
  async #writeInParts(requestor: number, property: number, whole: XProperty): Promise<void> {
    const { data } = whole
    const isTaken = ({ name, wid, atom, state }: XEvent): boolean =>
      name === "PropertyNotify" && wid === requestor && atom === property && state === deleted
    this.#client.ChangeWindowAttributes(requestor, { eventMask: propertyEvents })
    let taken = this.#next(isTaken)
    const size = Buffer.from(Uint32Array.of(data.length).buffer)
    const type = this.#connection.atom("INCR")
    this.#write(requestor, property, { type, format: 32, data: size })
    for (let start = 0; start < data.length + largestPart; start += largestPart) {
      if (!(await taken)) return
      taken = this.#next(isTaken)
      const part = data.subarray(start, start + largestPart)
      this.#write(requestor, property, { ...whole, data: part })
    }
  }

  #write(window: number, property: number, { type, format, data }: XProperty): void {
    this.#client.ChangeProperty(0, window, property, type, format, data)
  }

  async #readAll(): Promise<SelectionContent> {
    const deadline = performance.now() + readLimitMs
    const content = new Map<number, XProperty>()
    const forms = (await this.#readForm(this.#connection.atom("TARGETS")))?.data ?? Buffer.alloc(0)
    const without = new Set(noForms.map((name) => this.#connection.atom(name)))
    let size = 0
    for (let at = 0; at + 4 <= forms.length; at += 4) {
      const form = forms.readUInt32LE(at)
      if (without.has(form)) continue
      if (size > largestContent || performance.now() > deadline) break
      const value = await this.#readForm(form)
      if (!value) continue
      content.set(form, value)
      size += value.data.length
    }
    return content
  }

  /** Null when the program that has the selection can't give it so, or does not answer. */
  async #readForm(form: number): Promise<XProperty | null> {
    // Nothing else is written there.
    const property = form
    const answered = this.#next(
      ({ name, requestor, target }) =>
        name === "SelectionNotify" && requestor === this.#window && target === form
    )
    this.#client.ConvertSelection(this.#window, this.#name, form, property, 0)
    const answer = await answered
    if (!answer?.property) return null
    const whole = await this.#look(this.#window, property)
    if (whole?.type !== this.#connection.atom("INCR")) {
      this.#client.DeleteProperty(this.#window, property)
      return whole
    }
    return this.#readParts(property)
  }

  async #readParts(property: number): Promise<XProperty | null> {
    const parts: Buffer[] = []
    for (;;) {
      const next = this.#next(
        ({ name, wid, atom, state }) =>
          name === "PropertyNotify" &&
          wid === this.#window &&
          atom === property &&
          state === written
      )
      // Asks for the next part.
      this.#client.DeleteProperty(this.#window, property)
      const part = (await next) && (await this.#look(this.#window, property))
      if (!part) return null
      if (part.data.length === 0) {
        this.#client.DeleteProperty(this.#window, property)
        return { ...part, data: Buffer.concat(parts) }
      }
      parts.push(part.data)
    }
  }

  #look(window: number, property: number): Promise<XProperty | null> {
    return new Promise((resolve) =>
      this.#client.GetProperty(0, window, property, 0, 0, largestContent, (error, value) =>
        resolve(error ? null : value)
      )
    )
  }

  /** Null when it does not come in time. */
  #next(isIt: (event: XEvent) => boolean): Promise<XEvent | null> {
    return new Promise((resolve) => {
      const end = (event: XEvent | null): void => {
        clearTimeout(limit)
        this.#client.removeListener("event", hear)
        resolve(event)
      }
      const hear = (event: XEvent): void => {
        if (isIt(event)) end(event)
      }
      const limit = setTimeout(end, answerLimitMs, null)
      this.#client.on("event", hear)
    })
  }
}
