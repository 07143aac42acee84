import { splitFrontMatter } from "#shared/helpers/front-matter/splitFrontMatter.ts"
import { PLUGIN_COMPONENT_LISTS } from "#shared/records/plugins/pluginComponentKinds.ts"
import type { Plugin, PluginComponent } from "#shared/service/plugins.ts"

type Catalogue = Pick<Plugin, (typeof PLUGIN_COMPONENT_LISTS)[keyof typeof PLUGIN_COMPONENT_LISTS]>

export interface ComponentText {
  readonly title: string
  readonly description: string | null
  /** Markdown, without what stands about it in its front matter. */
  readonly body: string | null
}

/** What the page of a component shows. The component's own words count more than its plugin's. */
export function readComponentMarkdown(
  { kind, name, markdown }: PluginComponent,
  plugin: Catalogue
): ComponentText {
  const listed = plugin[PLUGIN_COMPONENT_LISTS[kind]].find((component) => component.name === name)
  const description = listed?.description ?? null
  if (markdown === null) return { title: name, description, body: null }
  const { fields, body } = splitFrontMatter(markdown)
  return {
    title: typeof fields["name"] === "string" ? fields["name"] : name,
    description: typeof fields["description"] === "string" ? fields["description"] : description,
    body: body.trim()
  }
}
