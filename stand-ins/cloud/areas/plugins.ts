import type { Plugin, PluginsHandlers } from "#shared/service/plugins.ts"
import { findOne } from "./findOne.ts"

const list: readonly Plugin[] = [
  {
    id: "b1a6e7d5-0000-4000-8000-000000000001",
    name: "Harbour office",
    description: "Forms and letters of the harbour",
    components: [{ kind: "skill", name: "berth-request", description: "Asks for a berth" }],
    sharing: { scope: "workspace" }
  }
]

const get = (pluginId: string): Plugin => findOne(list, ({ id }) => id === pluginId)

export const plugins: PluginsHandlers = {
  list: () => [...list],
  get,
  component({ pluginId, kind, name }) {
    const component = findOne(
      get(pluginId).components,
      (component) => component.kind === kind && component.name === name
    )
    return { kind, name, markdown: `# ${name}\n\n${component.description}.\n` }
  }
}
