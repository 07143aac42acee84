/*
 * Gives typed `on`, `once`, `off` and `emit` over a private Node emitter, and an event object that
 * listeners can use to object to what comes next. Listeners run inside `emit`, so an objection
 * made before they return can be read right after it.
 */
import { EventEmitter } from "node:events"
import type { Events, Preventable } from "./interface/Events.ts"

/** Node's emitter with typed events; the library's objects extend it, callers see `Events` only. */
export class Emitter<Map extends Record<keyof Map, unknown[]>> implements Events<Map> {
  /**
   * Zero lifts Node's limit, which otherwise warns from the eleventh listener of one event.
   */
  #emitter = new EventEmitter().setMaxListeners(0)

  on<Name extends keyof Map>(event: Name, listener: (...args: Map[Name]) => void): this {
    this.#emitter.on(event as string, listener)
    return this
  }

  once<Name extends keyof Map>(event: Name, listener: (...args: Map[Name]) => void): this {
    this.#emitter.once(event as string, listener)
    return this
  }

  off<Name extends keyof Map>(event: Name, listener: (...args: Map[Name]) => void): this {
    this.#emitter.off(event as string, listener)
    return this
  }

  /** For the library itself. False when nobody listens. */
  emit<Name extends keyof Map>(event: Name, ...args: Map[Name]): boolean {
    return this.#emitter.emit(event as string, ...args)
  }
}

export class PreventableEvent implements Preventable {
  /**
   * Goes from false to true only, so one listener's objection cannot be taken back by another.
   */
  #isPrevented = false

  get defaultPrevented(): boolean {
    return this.#isPrevented
  }

  preventDefault(): void {
    this.#isPrevented = true
  }
}
