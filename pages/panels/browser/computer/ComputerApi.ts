/*
 * Passes the computer api down through context as a plain object. A view outside of the provider
 * gets an error at once, not a null to stumble over later.
 */
import { createContext, createElement, useContext, type ReactNode } from "react"

const ComputerApiContext = createContext<object | null>(null)

export interface ComputerApiProviderProps {
  readonly api: object
  readonly children: ReactNode
}

/** Gives the views below it the way to a bot's computer. */
export function ComputerApiProvider({ api, children }: ComputerApiProviderProps) {
  // Written without JSX, which a .ts file cannot hold.
  return createElement(ComputerApiContext, { value: api }, children)
}

export function useComputerApi(): object {
  const api = useContext(ComputerApiContext)
  if (!api) throw new Error("useComputerApi must be used within a ComputerApiProvider")
  return api
}
