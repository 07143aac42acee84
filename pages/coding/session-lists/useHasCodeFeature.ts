import { useMemo } from "react"
import { useAppSetting, useSession } from "../../service/account/index.ts"
import {
  CODE_FEATURES,
  isCodeFeatureEnabled,
  type CodeFeature,
  type CodeFeatureSurroundings
} from "./codeFeatures.ts"

export const useHasCodeFeature = (feature: CodeFeature): boolean =>
  isCodeFeatureEnabled(feature, useSurroundings())

/** Those that are on, always in the same order. */
export function useCodeFeatures(): readonly CodeFeature[] {
  const { featureFlags, offersProjectlessSessions } = useSurroundings()
  return useMemo(
    () =>
      CODE_FEATURES.filter((feature) =>
        isCodeFeatureEnabled(feature, { featureFlags, offersProjectlessSessions })
      ),
    [featureFlags, offersProjectlessSessions]
  )
}

const useSurroundings = (): CodeFeatureSurroundings => ({
  featureFlags: useSession()?.session.organization.featureFlags ?? null,
  offersProjectlessSessions: useOffersProjectlessCodeSessions()
})

/** Sessions without a project are the cloud's: on this machine each has a folder. */
export const useOffersProjectlessCodeSessions = (): boolean =>
  useAppSetting("oskaCodeWebEnabled").value
