/*
 * Lists the plugins a bot can have, each with a switch. A toggle writes the new list into the
 * query cache at once, so the switch moves without waiting, and then queues a save of the full
 * enabled list. If a save fails, the query is invalidated so that the list is fetched from the
 * service again.
 */
import { useQuery } from "@tanstack/react-query"
import { useRef, useState } from "react"
import type { CataloguePlugin } from "#shared/service/bots/plugins.ts"
import { SivoSwitch } from "../../../base/design-system/index.ts"
import { useDadiVudClient, useDadiVudTRPC, withPatience } from "../../../bots/procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { enabledAfterToggle, pluginRowValue, withToggled } from "./pluginRows.ts"
import { ProfileSection, QuietLine } from "./ProfileSection.tsx"
import { SaveFailureLine } from "./SaveFailureLine.tsx"
import { usePluginsSectionCopy } from "./useProfileCopy.ts"
import { useTellSaveFailure } from "./useTellSaveFailure.ts"

/** Plugins that a bot can have. */
export function PluginsSection() {
  const copy = usePluginsSectionCopy()
  const { botId, state } = useBotPageHost()
  const { plugins: procedures } = useDadiVudTRPC()
  const { plugins: calls } = useDadiVudClient()
  const options = procedures.catalogue.queryOptions({ botId })
  const { data, isError } = useQuery({ ...options, ...withPatience }, queryClient)
  const [hasFailed, setHasFailed] = useState(false)
  const tellFailure = useTellSaveFailure()
  /** The whole list goes to the service each time: one after the other, or the second takes back the first. */
  const saving = useRef(Promise.resolve())
  // The error takes the section's place only when there is no list at all. If a later fetch fails,
  // the list already loaded stays in use.
  if (isError && !data)
    return <ProfileSection title={copy.title}>{copy.registryDown}</ProfileSection>
  if (!data) return null
  const toggle = (plugin: CataloguePlugin, on: boolean): void => {
    setHasFailed(false)
    // From what is shown now, not from what was drawn.
    const shown = queryClient.getQueryData(options.queryKey)?.plugins ?? data.plugins
    // Worked out before the cache is written and kept for this save, so each queued call sends the
    // list as it stood after its own toggle.
    const enabled = enabledAfterToggle(shown, plugin, on)
    // A list that is on its way has the old one.
    void queryClient.cancelQueries({ queryKey: options.queryKey })
    queryClient.setQueryData(options.queryKey, { plugins: withToggled(shown, plugin, on) })
    // The earlier promise has to be read before `saving.current` is replaced below, or the new
    // save would wait for itself.
    const last = saving.current
    const save = async (): Promise<void> => {
      await last
      try {
        await calls.setEnabled.mutate({ botId, enabled })
      } catch {
        // The error is caught inside the queued step, so a failed save does not keep the next one
        // from running.
        setHasFailed(true)
        tellFailure()
        await queryClient.invalidateQueries({ queryKey: options.queryKey })
      }
    }
    saving.current = save()
  }
  return (
    <ProfileSection title={copy.title}>
      <QuietLine text={data.plugins.length === 0 ? copy.none : copy.hint(state.botName)} />
      {hasFailed && <SaveFailureLine failure={{ kind: "failed" }} />}
      {data.plugins.map((plugin) => {
        const { kind, name, on } = plugin
        return (
          <div key={`${kind} ${name}`} className="flex items-center gap-2 py-1">
            <span className="grid min-w-0 flex-1">
              <bdi className="truncate">{name}</bdi>
              <span className="truncate text-ui-xs text-subtle">
                {pluginRowValue(plugin, copy)}
              </span>
            </span>
            <SivoSwitch
              aria-label={copy.toggleLabel(name)}
              checked={on}
              onCheckedChange={(next) => toggle(plugin, next)}
            />
          </div>
        )
      })}
    </ProfileSection>
  )
}
