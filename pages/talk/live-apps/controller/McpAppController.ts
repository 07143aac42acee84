/*
 * Keeps which app is open beside a conversation, and which one waits to come back. Messages
 * register their parts, openMcpApp makes one active, and a host says which parts it can display.
 * Leaving a conversation puts its active app into the shown record; on return, registering that
 * app again offers it as incoming, to be accepted or dismissed. Every change goes through #set,
 * which replaces the state, writes the shown record when needed and then tells the subscribers.
 */
import type { ShownMcpApps } from "#shared/desktop/synced-store/shownMcpAppsStore.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import {
  getMcpAppContextKey,
  getMcpAppControllerPartKey,
  isMcpAppInContext,
  isSameMcpAppContext,
  keepsShownMcpAppHere,
  type McpAppContext,
  type McpAppControllerPart
} from "./McpAppControllerPart.ts"

/** Where apps are shown large. */
export interface McpAppDisplayHost {
  readonly canDisplay: (part: McpAppControllerPart) => boolean
}

/**
 * A snapshot that is replaced, never changed in place, so subscribers can compare it and its maps
 * by identity.
 */
export interface McpAppControllerState {
  /** By key: those whose messages are drawn now. */
  readonly registered: ReadonlyMap<string, McpAppControllerPart>
  /** Every app since the page began, as it was last. */
  readonly observed: ReadonlyMap<string, McpAppControllerPart>
  /** What is open stays while its message leaves the page. */
  readonly remembered: ReadonlyMap<string, McpAppControllerPart>
  readonly activeKey: string | null
  /** Was open when the conversation was left, and waits to be shown again. */
  readonly incomingKey: string | null
  /**
   * The active app has been asked to close but is still active until closeMcpApp runs.
   */
  readonly requestedClose: boolean
  readonly context: McpAppContext | null
  readonly host: McpAppDisplayHost | null
  /** By conversation, the app to bring back. */
  readonly shown: ShownMcpApps
}

export interface McpAppControllerOptions {
  readonly shown?: ShownMcpApps
  readonly writeShown: (shown: ShownMcpApps) => void
}

/** Another host may take over this much later. */
const HOST_EXIT_MS = 300

/** Decides which app is open beside a conversation, and brings it back when people return. */
export class McpAppController {
  #state: McpAppControllerState
  readonly #writeShown: McpAppControllerOptions["writeShown"]
  readonly #listeners = new Listeners()
  /**
   * The pending close after a host has left. Attaching another host cancels it.
   */
  #exit: ReturnType<typeof setTimeout> | undefined

  constructor({ shown = {}, writeShown }: McpAppControllerOptions) {
    this.#writeShown = writeShown
    this.#state = {
      registered: new Map(),
      observed: new Map(),
      remembered: new Map(),
      activeKey: null,
      incomingKey: null,
      requestedClose: false,
      context: null,
      host: null,
      shown
    }
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getState = (): McpAppControllerState => this.#state

  get active(): McpAppControllerPart | null {
    return this.#find(this.#state.activeKey)
  }

  get incoming(): McpAppControllerPart | null {
    return this.#find(this.#state.incomingKey)
  }

  /**
   * Takes the same part again without a change to the maps. The returned function unregisters it.
   */
  readonly registerMcpAppPart = (part: McpAppControllerPart): (() => void) => {
    const key = getMcpAppControllerPartKey(part)
    const { registered, observed, activeKey, incomingKey } = this.#state
    if (registered.get(key) !== part) {
      this.#set({ registered: withPart(registered, part), observed: withPart(observed, part) })
    }
    // Renews the copy that outlives the message, so that the open or waiting app is not left with
    // an older part.
    if (key === activeKey || key === incomingKey) this.#remember(part)
    // The app to bring back may be the very one just registered, as messages can be drawn after
    // the conversation was entered.
    this.#offerShownApp()
    return () => {
      // A newer part may have been registered under the same key since. A late cleanup of the old
      // one must not remove it.
      if (this.#state.registered.get(key) !== part) return
      this.#set({ registered: without(this.#state.registered, [key]) })
    }
  }

  readonly forgetRememberedMcpAppParts = (keys: readonly string[]): void => {
    const { activeKey, incomingKey, remembered } = this.#state
    // The active and the incoming app are kept even if asked for, since their message may be gone
    // and this copy is what holds them.
    const gone = keys.filter((key) => key !== activeKey && key !== incomingKey)
    if (gone.some((key) => remembered.has(key))) {
      this.#set({ remembered: without(remembered, gone) })
    }
  }

  /** Tells whether it opened. */
  readonly openMcpApp = (part: McpAppControllerPart): boolean => {
    // Only an explicit false forbids opening; a part that leaves canOpen out may open.
    if (part.canOpen === false || !this.#canDisplay(part)) return false
    this.#remember(part)
    // While an app is open, #store derives its entry from activeKey. The entry kept from an
    // earlier visit is dropped, so that closing the app leaves none behind.
    this.forgetShownMcpApp(part.context)
    this.#set({
      activeKey: getMcpAppControllerPartKey(part),
      incomingKey: null,
      requestedClose: false
    })
    return true
  }

  readonly acceptIncomingMcpApp = (): boolean => {
    const { incoming } = this
    if (incoming && this.openMcpApp(incoming)) return true
    // An app that can no longer be opened is dropped rather than left waiting.
    this.dismissIncomingMcpApp()
    return false
  }

  readonly dismissIncomingMcpApp = (): void => {
    if (this.#state.incomingKey !== null) this.#set({ incomingKey: null })
  }

  readonly enterMcpAppContext = (context: McpAppContext): (() => void) => {
    this.#set({ context })
    // Clears away what belongs elsewhere before an app is offered, because an incoming app from
    // another conversation would block the offer.
    this.reconcileMcpAppsWithSurface(context)
    this.#offerShownApp()
    return () => {
      const { context: current } = this.#state
      // If another conversation has been entered meanwhile, this cleanup is out of date and leaves
      // the state alone.
      if (!current || !isSameMcpAppContext(current, context)) return
      const { active } = this
      this.#set({ context: null, incomingKey: null })
      // Turns the open app into an entry that outlasts the visit. If none of this conversation is
      // open, its entry goes, and nothing comes back next time.
      if (active && isMcpAppInContext(active, context)) this.rememberShownMcpApp(active)
      else this.forgetShownMcpApp(context)
    }
  }

  readonly attachMcpAppDisplayHost = (host: McpAppDisplayHost): (() => void) => {
    // A host that takes over in time keeps the app open.
    clearTimeout(this.#exit)
    this.#set({ host })
    const { active, incoming } = this
    const closes = active !== null && !host.canDisplay(active)
    if (closes) this.closeMcpApp()
    else if (incoming && !host.canDisplay(incoming)) this.dismissIncomingMcpApp()
    return () => {
      // Only the host that is still attached may detach itself; a successor stays.
      if (this.#state.host !== host) return
      this.#set({ host: null })
      // Not needed when attaching this host has already closed the app.
      if (!closes) this.#scheduleCloseMcpAppAfterDisplayHostExit()
    }
  }

  readonly rememberShownMcpApp = (part: McpAppControllerPart): void => {
    const { shown } = this.#state
    const context = getMcpAppContextKey(part.context)
    const key = getMcpAppControllerPartKey(part)
    // An entry that is already there changes nothing, so subscribers are not told.
    if (!keepsShownMcpAppHere(part.context) || shown[context] === key) return
    this.#set({ shown: { ...shown, [context]: key } })
  }

  readonly forgetShownMcpApp = (context: McpAppContext): void => {
    // Takes the entry of this conversation out by its computed key and keeps the rest as a new
    // object.
    const { [getMcpAppContextKey(context)]: known, ...shown } = this.#state.shown
    if (known !== undefined) this.#set({ shown })
  }

  /** Closes or drops what this conversation cannot show. */
  readonly reconcileMcpAppsWithSurface = (context: McpAppContext): void => {
    const { host } = this.#state
    const { active, incoming } = this
    if (active && host && !host.canDisplay(active)) {
      this.closeMcpApp()
      return
    }
    // An app of another conversation is asked to close, not cut off, so that a host can finish
    // with it.
    if (active && !isMcpAppInContext(active, context)) this.requestCloseMcpApp()
    if (incoming && (!isMcpAppInContext(incoming, context) || !this.#canDisplay(incoming))) {
      this.dismissIncomingMcpApp()
    }
  }

  readonly closeMcpApp = (): void => {
    const { activeKey } = this.#state
    if (activeKey === null) return
    // The key must be cleared first: forgetRememberedMcpAppParts spares the active app, and the
    // remembered copy would otherwise stay.
    this.#set({ activeKey: null, requestedClose: false })
    this.forgetRememberedMcpAppParts([activeKey])
  }

  /** The host can still finish what it shows. Without one the app closes at once. */
  readonly requestCloseMcpApp = (): void => {
    if (this.#state.activeKey === null) return
    if (this.#state.host) this.#set({ requestedClose: true })
    else this.closeMcpApp()
  }

  /** Nothing of one person's apps stays for the next. */
  readonly reset = (): void => {
    // The new shown object makes #set write too, so the stored record is emptied along with the
    // state. Context and host stay as they are.
    this.#set({
      registered: new Map(),
      observed: new Map(),
      remembered: new Map(),
      activeKey: null,
      incomingKey: null,
      shown: {}
    })
  }

  #canDisplay(part: McpAppControllerPart): boolean {
    // The host comes with the first app that is opened.
    return this.#state.host?.canDisplay(part) ?? true
  }

  #find(key: string | null): McpAppControllerPart | null {
    if (key === null) return null
    const { registered, remembered, observed } = this.#state
    // From the freshest source to the oldest: a part drawn now, then the copy kept for an open or
    // waiting app, then the last one ever seen.
    return registered.get(key) ?? remembered.get(key) ?? observed.get(key) ?? null
  }

  #remember(part: McpAppControllerPart): void {
    this.#set({ remembered: withPart(this.#state.remembered, part) })
  }

  /** People come back to a conversation, and the app that was open there has just been drawn. */
  #offerShownApp(): void {
    const { context, shown, activeKey, incomingKey, registered } = this.#state
    // Nothing is offered over an app that is open or already waiting.
    if (!context || activeKey !== null || incomingKey !== null) return
    const part = registered.get(shown[getMcpAppContextKey(context)] ?? "")
    if (!part) return
    // Remembered before it is offered, so that it can still be found if its message leaves while
    // it waits.
    this.#remember(part)
    this.#set({ incomingKey: getMcpAppControllerPartKey(part) })
  }

  #scheduleCloseMcpAppAfterDisplayHostExit(): void {
    // At most one close is pending, and its time counts from the last exit.
    clearTimeout(this.#exit)
    this.#exit = setTimeout(this.closeMcpApp, HOST_EXIT_MS)
  }

  #set(change: Partial<McpAppControllerState>): void {
    const last = this.#state
    this.#state = { ...last, ...change }
    const { shown, context, activeKey } = this.#state
    // What is written depends on these three alone, and identity is enough to compare them.
    // Changes to the maps of parts write nothing.
    if (shown !== last.shown || context !== last.context || activeKey !== last.activeKey) {
      this.#store()
    }
    this.#listeners.tell()
  }

  /** The conversation in view comes last, so that it is never the one that is cut off. */
  #store(): void {
    const { shown, context } = this.#state
    const { active } = this
    // Without an open app that belongs to this conversation and may be kept, there is nothing to
    // add, and the record is written as it stands.
    if (
      !context ||
      !active ||
      !keepsShownMcpAppHere(context) ||
      !isMcpAppInContext(active, context)
    ) {
      this.#writeShown(shown)
      return
    }
    // Overwriting a key would leave it in its old place, so it is taken out and added again at the
    // end: with conversation a in view, entries a, b become b, a. This holds for keys that do not
    // look like integers.
    const { [getMcpAppContextKey(context)]: _, ...others } = shown
    const key = getMcpAppControllerPartKey(active)
    this.#writeShown({ ...others, [getMcpAppContextKey(context)]: key })
  }
}

/**
 * Gives back the same map when the part is already in it, else a copy with the part set.
 */
const withPart = (
  parts: ReadonlyMap<string, McpAppControllerPart>,
  part: McpAppControllerPart
): ReadonlyMap<string, McpAppControllerPart> => {
  const key = getMcpAppControllerPartKey(part)
  return parts.get(key) === part ? parts : new Map(parts).set(key, part)
}

/**
 * Makes a copy without these keys; keys that are not in the map do no harm.
 */
const without = (
  parts: ReadonlyMap<string, McpAppControllerPart>,
  keys: readonly string[]
): ReadonlyMap<string, McpAppControllerPart> =>
  new Map([...parts].filter(([key]) => !keys.includes(key)))
