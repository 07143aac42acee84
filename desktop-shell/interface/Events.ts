/** The listening half of an event emitter; each event has its own arguments. */
export interface Events<Map extends Record<keyof Map, unknown[]>> {
  on<Name extends keyof Map>(event: Name, listener: (...args: Map[Name]) => void): this
  once<Name extends keyof Map>(event: Name, listener: (...args: Map[Name]) => void): this
  off<Name extends keyof Map>(event: Name, listener: (...args: Map[Name]) => void): this
}

/** Listeners run at once, one after the other; any of them can call the thing off. */
export interface Preventable {
  readonly defaultPrevented: boolean
  preventDefault(): void
}
