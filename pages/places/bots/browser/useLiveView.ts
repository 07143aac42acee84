import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from "react"
import type { LivePageMessage } from "#shared/service/bots/livePages.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { computerErrorCodeOf } from "../../../panels/browser/index.ts"
import type { BrowserFailure, LiveViewFacts } from "./browserScreen.ts"

type View = Omit<LiveViewFacts, "isOnline" | "url">

const nothing: View = {
  isSignedOut: false,
  isReplaced: false,
  failure: null,
  isLoaded: false,
  isConnecting: false,
  ticket: null
}

const failures: ReadonlySet<string> = new Set(["not_set_up", "unavailable", "busy"])

/** Watches a bot's browser as long as it is wanted. */
export function useLiveView(botId: string, isWanted: boolean) {
  const { computer } = useDadiVudClient()
  const [view, setView] = useState(nothing)
  /** How far this machine's clock is before the service's. */
  const [clockLead, setClockLead] = useState(0)
  const isOnline = useSyncExternalStore(followConnection, () => navigator.onLine)
  /** An answer that comes after its view has gone is nobody's. */
  const lastAttempt = useRef<symbol | null>(null)
  const connect = async (): Promise<void> => {
    const attempt = Symbol("attempt")
    lastAttempt.current = attempt
    setView({ ...nothing, isConnecting: true })
    try {
      const { url, expiresAt, now } = await computer.watch.mutate({ botId })
      if (lastAttempt.current !== attempt) return
      // The clocks of this machine and the service needn't agree.
      const lead = Date.now() - now
      setClockLead(lead)
      const ticket = { url, expiresAt: expiresAt + lead }
      setView({ ...nothing, isConnecting: true, ticket })
    } catch (error) {
      if (lastAttempt.current !== attempt) return
      const code = computerErrorCodeOf(error)
      const failure = code !== null && failures.has(code) ? (code as BrowserFailure) : "failed"
      setView({ ...nothing, failure })
    }
  }
  const begin = useEffectEvent(() => void connect())
  useEffect(() => {
    if (!isWanted || !isOnline) return undefined
    const timer = setTimeout(begin)
    return () => {
      clearTimeout(timer)
      lastAttempt.current = null
      // Its page goes, and with it the connection.
      setView(({ isSignedOut }) => ({ ...nothing, isSignedOut }))
    }
  }, [isWanted, isOnline])
  const hear = (message: LivePageMessage["type"]): void => {
    switch (message) {
      case "loaded":
        setView((before) => ({ ...before, isLoaded: true, isConnecting: false }))
        break
      case "signed_out":
        setView({ ...nothing, isSignedOut: true })
        break
      case "replaced":
        setView({ ...nothing, isReplaced: true })
        break
      case "failed":
        // A page that was cut off in the middle of its work gets a new ticket.
        if (view.isLoaded) void connect()
        else setView({ ...nothing, failure: "view_failed" })
        break
      case "leave":
        break
    }
  }
  const live: LiveViewFacts = { ...view, isOnline, url: view.ticket?.url ?? null }
  return { live, clockLead, connect, hear }
}

function followConnection(listener: () => void): () => void {
  addEventListener("online", listener)
  addEventListener("offline", listener)
  return () => {
    removeEventListener("online", listener)
    removeEventListener("offline", listener)
  }
}
