/*
 * Lays the user's latest choices over the state that the main process pushes, so that a switch
 * moves at once. Each set of choices is kept with the state it was made on and stops counting when
 * another state arrives. A refused or failed command drops the choices and shows a toast.
 */
import { useMemo, useState } from "react"
import type {
  CodeLocalSettingsRpcs,
  PrAutomationsState
} from "#shared/desktop/code-settings/rpc.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSnapshotWhile } from "../../../base/rpc/index.ts"

export const pullRequestDefaults = ["autoFix", "autoMerge", "archiveOnMerge"] as const
type Name = (typeof pullRequestDefaults)[number]

export interface PullRequestDefault {
  readonly name: Name
  readonly isOn: boolean
  /** Somebody else has decided it. */
  readonly isLocked: boolean
  readonly change: (isOn: boolean) => void
}

interface Choices {
  /** What the main process had said by then. Once it says more, that counts. */
  readonly since: PrAutomationsState
  readonly values: Partial<Record<Name, boolean>>
}

/** What becomes of the pull requests of new sessions. Empty where nothing on this machine follows any. */
export function usePullRequestDefaults(): readonly PullRequestDefault[] {
  const t = useTranslations("settings.localCoding.pullRequests")
  const runtime = useRpcRuntime<typeof CodeLocalSettingsRpcs>()
  const store = useMemo(() => runtime.subscription("codeLocalSettings.prAutomations"), [runtime])
  const snapshot = useSnapshotWhile(store, true)
  const [choices, setChoices] = useState<Choices | null>(null)
  const state = snapshot.status === "ready" ? snapshot.value : null
  if (state?.status !== "known" || !state.available) return []

  // The comparison is by identity. If autoFix is off and gets switched on, values is { autoFix:
  // true } until the subscription yields a new state object; then values is empty and the new
  // state's own enabled counts.
  const values = choices?.since === state ? choices.values : {}
  const save = async (change: Choices["values"]): Promise<void> => {
    const saving = runtime.command("codeLocalSettings.setPrAutomations", change)
    // A rejection becomes null, so it takes the same path as a reply that is not ok.
    const result = await saving.catch(() => null)
    if (result?.ok) return
    setChoices(null)
    toast.error(t("notChanged"))
  }
  const choose = (name: Name, isOn: boolean): void => {
    // Earlier choices on the same state are carried along, while the command below sends only the
    // changed name.
    setChoices({ since: state, values: { ...values, [name]: isOn } })
    void save({ [name]: isOn })
  }
  return pullRequestDefaults.map((name) => ({
    name,
    isOn: values[name] ?? state[name].enabled,
    isLocked: state[name].lock !== null,
    change: (isOn) => choose(name, isOn)
  }))
}
