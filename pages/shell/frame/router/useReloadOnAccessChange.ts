/*
 * Compares the router and the access inputs with those of the effect's last run, and invalidates
 * the router when one of them is a different value or object.
 */
import { useEffect, useRef } from "react"
import type { UserSession } from "#shared/service/session.ts"
import type { AppSettings } from "../../../service/account/index.ts"
import type { AppRouter } from "./createAppRouter.ts"

export interface AccessInputs {
  readonly session: UserSession
  readonly settings: AppSettings
  readonly workPluginsDeployed: boolean
}

type Inputs = Readonly<Record<string, unknown>>

/**
 * Goes by the names of the first alone, which is enough as both sides have the same four.
 */
const shallowEqual = (one: Inputs, other: Inputs): boolean =>
  Object.keys(one).every((name) => one[name] === other[name])

/** Asks the gates again when the user may see more or less than before. */
export function useReloadOnAccessChange(
  router: AppRouter,
  { session, settings, workPluginsDeployed }: AccessInputs
): void {
  // Holds the values of the first render, so that the effect's run after mounting finds no
  // difference and reloads nothing.
  const known = useRef({ router, session, settings, workPluginsDeployed })
  useEffect(() => {
    const inputs = { router, session, settings, workPluginsDeployed }
    const isSame = shallowEqual(inputs, known.current)
    known.current = inputs
    if (!isSame) void router.invalidate()
  }, [router, session, settings, workPluginsDeployed])
}
