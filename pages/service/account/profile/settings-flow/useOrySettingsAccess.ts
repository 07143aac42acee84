import { useAnviloSharedContext } from "../../console/AnviloSharedProvider.tsx"

export interface OrySettingsAccess {
  /** Where people change their identity: here, or with whoever keeps it. */
  readonly kind: "in-app" | "elsewhere"
}

export function useOrySettingsAccess(): OrySettingsAccess {
  const { env } = useAnviloSharedContext()
  const isHere = env.NEXT_PUBLIC_IDP_PROVIDER === "ory" && !env.NEXT_PUBLIC_READ_ONLY_PROFILE
  return { kind: isHere ? "in-app" : "elsewhere" }
}
