import type { XEvent } from "x11"
import { Emitter } from "../Emitter.ts"
import type { KeyGrabs } from "../interface/GlobalKeys.ts"
import type { Connection } from "./Connection.ts"
import { findKey, type Keysyms } from "./findKey.ts"
import { loadKeysyms } from "./loadKeysyms.ts"

const modifierBits: Readonly<Record<string, number>> = { Shift: 1, Ctrl: 4, Alt: 8, Super: 64 }
const allModifiers = 1 | 4 | 8 | 64
/** Caps Lock and Num Lock, which are on or off for reasons of their own. */
const lockStates = [0, 2, 16, 2 | 16]

/** A held key repeats as a release and a press of one moment. No hand is as fast. */
const REPEAT_GAP_MS = 15

interface Combination {
  readonly keycode: number
  readonly modifiers: number
}

interface HeldKey {
  readonly accelerator: string
  /** By the server's clock, in milliseconds. */
  readonly pressedAt: number
  /** The release after which nothing else has come yet. */
  release?: XEvent | undefined
}

type GrabEvents = {
  resolved: [accelerator: string, isBound: boolean]
  pressed: [accelerator: string]
  released: [accelerator: string, heldMs: number]
}

/** Takes keys from the X server, wherever the keyboard has them at the moment. */
export class X11KeyGrabs extends Emitter<GrabEvents> implements KeyGrabs {
  readonly kind = "grabs"
  readonly #connection: Connection
  /** Null for keys that another program has or that the keyboard lacks. */
  readonly #grabs = new Map<string, Combination | null>()
  /** By key code. */
  readonly #held = new Map<number, HeldKey>()
  #keysyms: Promise<Keysyms> | undefined
  #last: Promise<void> = Promise.resolve()

  constructor(connection: Connection) {
    super()
    this.#connection = connection
    connection.onEvent((event) => {
      if (event.name === "KeyPress") this.#press(event)
      else if (event.name === "KeyRelease") void this.#release(event)
      else if (event.name === "MappingNotify") void this.#inTurn(() => this.#followKeyboard())
    })
  }

  register(accelerator: string): void {
    void this.#inTurn(async () => {
      if (this.#grabs.has(accelerator)) return
      const combination = await this.#grab(await this.#find(accelerator))
      this.#grabs.set(accelerator, combination)
      this.emit("resolved", accelerator, combination !== null)
    })
  }

  unregister(accelerator: string): Promise<void> {
    return this.#inTurn(async () => {
      this.#ungrab(this.#grabs.get(accelerator))
      this.#grabs.delete(accelerator)
    })
  }

  /** Another layout has the characters on other keys. */
  async #followKeyboard(): Promise<void> {
    for (const [accelerator, old] of this.#grabs) {
      const place = await this.#find(accelerator)
      if (old && place?.keycode === old.keycode && place.modifiers === old.modifiers) continue
      this.#ungrab(old)
      const combination = await this.#grab(place)
      this.#grabs.set(accelerator, combination)
      if (!old !== !combination) this.emit("resolved", accelerator, combination !== null)
    }
  }

  async #find(accelerator: string): Promise<Combination | null> {
    // The last sign of "Ctrl++" is a key.
    const names = accelerator.match(/[^+]+|\+$/g) ?? []
    const mapping = await this.#connection.keyboardMapping()
    this.#keysyms ??= loadKeysyms()
    const key = mapping && findKey(names.at(-1) ?? "", mapping, await this.#keysyms)
    if (!key) return null
    const modifiers = names
      .slice(0, -1)
      .reduce((bits, name) => bits | (modifierBits[name] ?? 0), key.needsShift ? 1 : 0)
    return { keycode: key.keycode, modifiers }
  }

  async #grab(combination: Combination | null): Promise<Combination | null> {
    if (!combination) return null
    const { keycode, modifiers } = combination
    const grabbed = await Promise.all(
      lockStates.map((locks) => this.#connection.grabKey(keycode, modifiers | locks))
    )
    if (grabbed.every(Boolean)) return combination
    this.#ungrab(combination)
    return null
  }

  #ungrab(combination: Combination | null | undefined): void {
    if (!combination) return
    for (const locks of lockStates) {
      this.#connection.ungrabKey(combination.keycode, combination.modifiers | locks)
    }
  }

  #press({ keycode, buttons, time }: XEvent): void {
    const held = this.#held.get(keycode)
    if (held) {
      const { release } = held
      held.release = undefined
      if (!release || msBetween(release.time, time) < REPEAT_GAP_MS) return
      // On a busy machine the next press is there before anybody has told of the release.
      this.#letGo(held, release)
    }
    const modifiers = buttons & allModifiers
    for (const [accelerator, grab] of this.#grabs) {
      if (grab?.keycode !== keycode || grab.modifiers !== modifiers) continue
      this.#held.set(keycode, { accelerator, pressedAt: time })
      this.emit("pressed", accelerator)
      return
    }
  }

  /** A held key repeats as a release and a press that the server sends together: the press tells. */
  async #release(release: XEvent): Promise<void> {
    const held = this.#held.get(release.keycode)
    if (!held) return
    held.release = release
    await this.#connection.heardAll()
    if (held.release === release) this.#letGo(held, release)
  }

  #letGo({ accelerator, pressedAt }: HeldKey, { keycode, time }: XEvent): void {
    this.#held.delete(keycode)
    this.emit("released", accelerator, msBetween(pressedAt, time))
  }

  #inTurn(step: () => Promise<void>): Promise<void> {
    this.#last = this.#last.then(step)
    return this.#last
  }
}

/** The server's clock begins anew after 49 days. */
const msBetween = (start: number, end: number): number => (end - start) >>> 0
