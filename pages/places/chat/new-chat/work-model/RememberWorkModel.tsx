/*
 * Carries the model of the last work chat over to the next through localStorage. When the
 * configurations arrive, one effect puts the stored choice into the form; another stores each
 * later choice together with the service's default of that moment. It draws nothing.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useEffectEvent } from "react"
import type { WorkModelConfig } from "#shared/service/chatWork.ts"
import { useAccountId } from "../../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { useChatInputFormController } from "../../../../talk/composer/index.ts"
import {
  getWorkLandingDefaultModelConfig,
  isSameStoredWorkLandingModelSelection
} from "./storedWorkModel.ts"

/** In the composer of a new work chat: it begins with the model that was chosen for the last one. */
export function RememberWorkModel() {
  // Each account has its own key, so accounts on one computer keep separate choices.
  const storageKey = `work-model ${useAccountId()}`
  const { data: configs } = useQuery(
    procedureUtils.chatWork.modelConfigs.queryOptions(undefined, { staleTime: Infinity }),
    queryClient
  )
  const { field } = useChatInputFormController({ name: "modelConfig" })
  const { value: modelConfig } = field

  const begin = useEffectEvent((workModelConfigs: readonly WorkModelConfig[]) => {
    const storedSelection = readStored(storageKey)
    const config = getWorkLandingDefaultModelConfig({ storedSelection, workModelConfigs })
    // A model that the form already has wins over the stored one.
    if (modelConfig || !config) return
    const { model_alias, reasoning_effort } = config
    field.onChange({ model_alias, ...(reasoning_effort !== undefined && { reasoning_effort }) })
  })
  useEffect(() => {
    if (configs) begin(configs)
  }, [configs])

  // The first configuration counts as the service's default. If "a" was first when "b" was stored
  // and "c" is first now, "b" is not restored.
  const defaultModelAlias = configs?.[0]?.model_alias
  useEffect(() => {
    if (!modelConfig || defaultModelAlias === undefined) return
    const selection = { defaultModelAlias, modelConfig }
    if (isSameStoredWorkLandingModelSelection(readStored(storageKey), selection)) return
    localStorage.setItem(storageKey, JSON.stringify(selection))
  }, [defaultModelAlias, modelConfig, storageKey])
  return null
}

/**
 * A missing entry and broken JSON both give null, which the schema then refuses.
 */
function readStored(storageKey: string): unknown {
  try {
    return JSON.parse(localStorage.getItem(storageKey) ?? "null")
  } catch {
    return null
  }
}
