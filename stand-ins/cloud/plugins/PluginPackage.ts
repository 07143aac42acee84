import type { PluginComponentKind } from "#shared/records/plugins/pluginComponentKinds.ts"
import type { Plugin } from "#shared/service/plugins.ts"

export interface PackageComponent {
  readonly kind: PluginComponentKind
  readonly name: string
  readonly description: string
  /** Null for a connector. */
  readonly markdown: string | null
}

/** What the makers of a plugin have put together. */
export interface PluginPackage extends Pick<
  Plugin,
  "name" | "displayName" | "description" | "icon"
> {
  readonly components: readonly PackageComponent[]
}
