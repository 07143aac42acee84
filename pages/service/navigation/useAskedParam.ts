import { useNavigate, useSearch } from "@tanstack/react-router"
import { useEffect, useState } from "react"

/** What a link wants to see on its page. */
export interface AskedParam {
  readonly value: string
  /** Another one each time that a link asks, also for the same. */
  readonly request: number
}

type Search = Readonly<Record<string, unknown>>

/**
 * Takes it out of the address: so the same link can ask again, and a reload doesn't. `lesser` goes with it: beside this
 * one it means nothing.
 */
export function useAskedParam(name: string, lesser?: string): AskedParam | null {
  const search: Search = useSearch({ strict: false })
  const navigate = useNavigate()
  const value = search[name]
  const [known, setKnown] = useState<{
    readonly value: unknown
    readonly asked: AskedParam | null
  }>({ value: undefined, asked: null })
  if (value !== known.value) {
    const request = (known.asked?.request ?? 0) + 1
    setKnown({ value, asked: typeof value === "string" ? { value, request } : known.asked })
  }
  useEffect(() => {
    if (typeof value !== "string") return
    const withoutIt = (all: Search): Search =>
      Object.fromEntries(Object.entries(all).filter(([key]) => key !== name && key !== lesser))
    void navigate({ to: ".", search: withoutIt, replace: true })
  }, [name, lesser, value, navigate])
  return known.asked
}
