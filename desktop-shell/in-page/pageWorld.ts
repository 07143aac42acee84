/*
 * Waits in the page's world for one event that carries a message port, then runs the app's bridge
 * script with an object built around that port. Calls go out as numbered messages, and answers
 * find their promise by that number. Events go to the listeners of their channel.
 */
import type { BridgeHost, BridgeMessage } from "./BridgeHost.ts"
import {
  handOverEvent,
  hasBridge,
  isGuest,
  type MessageToMain,
  type MessageToPage
} from "./messages.ts"

type Listener = (message: BridgeMessage) => void

/** Runs the app's bridge script in the page's world, as soon as the shell's world gives it a port. */
export default function start(domain: string, runBridge: (desktopShell: BridgeHost) => void): void {
  if (isGuest(domain)) {
    // Calls between browsers go past every policy that a page can have.
    for (const name of ["RTCPeerConnection", "webkitRTCPeerConnection"]) {
      // Reflect gives false where a property cannot be deleted; the delete operator would throw in
      // a module and stop the start.
      Reflect.deleteProperty(window, name)
    }
  }
  if (!hasBridge(domain)) return
  const takePort = (event: Event) => {
    // Listeners added to the document later do not get to see the event, and with it the port.
    event.stopImmediatePropagation()
    const [port] = (event as MessageEvent).ports
    if (port) runBridge(createBridgeHost(port))
  }
  document.addEventListener(handOverEvent, takePort, { once: true })
}

function createBridgeHost(port: MessagePort): BridgeHost {
  // Taken now: later, changed prototypes could hand the port to the page's scripts.
  const post: (message: MessageToMain) => void = port.postMessage.bind(port)
  const dataOf = getterOf(MessageEvent.prototype, "data")
  const portsOf = getterOf(MessageEvent.prototype, "ports")

  const listeners = new Map<string, Set<Listener>>()
  // Calls still waiting for an answer, by number. An entry is removed before it is settled, so a
  // second answer to the same number finds nothing.
  const calls = new Map<number, Omit<PromiseWithResolvers<unknown>, "promise">>()
  let lastCall = 0

  port.addEventListener("message", (event) => {
    const message = dataOf(event) as MessageToPage
    if (message[0] === "event") {
      const ports = portsOf(event) as readonly MessagePort[]
      for (const listener of listeners.get(message[1]) ?? []) listener({ data: message[2], ports })
      return
    }
    const call = calls.get(message[1])
    calls.delete(message[1])
    if (message[0] === "answer") call?.resolve(message[2])
    else if (message[0] === "failure") call?.reject(new Error(message[2]))
  })
  // With addEventListener a port holds its messages back until it is started; only setting
  // onmessage starts it by itself.
  port.start()

  return {
    send: (channel, ...args) => post(["send", channel, args]),
    invoke: (channel, ...args) =>
      new Promise((resolve, reject) => {
        // Posting comes first: if an argument cannot be cloned, this throws, the promise rejects,
        // and no entry stays behind in calls.
        post(["invoke", ++lastCall, channel, args])
        calls.set(lastCall, { resolve, reject })
      }),
    on(channel, listener) {
      const ofChannel = listeners.get(channel) ?? new Set()
      // A set holds the same listener once per channel, so one call of the returned function
      // removes it even if it was added twice.
      listeners.set(channel, ofChannel.add(listener))
      return () => ofChannel.delete(listener)
    }
  }
}

function getterOf<Target extends object>(
  prototype: Target,
  name: keyof Target
): (target: Target) => unknown {
  const property = Object.getOwnPropertyDescriptor(prototype, name) as PropertyDescriptor
  const { get } = property as { readonly get: (this: Target) => unknown }
  // Binds call itself to the getter, so that dataOf(event) runs get with the event as this and
  // looks up nothing on prototypes at that time.
  return Function.prototype.call.bind(get)
}
