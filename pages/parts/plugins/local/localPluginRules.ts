import type {
  LocalPlugin,
  LocalPluginAddress,
  LocalPluginPendingKind
} from "#shared/records/local-plugins/LocalPlugin.ts"

export interface PendingPackage {
  readonly kind: LocalPluginPendingKind
  /** From 0 to 1. Null when nobody knows. */
  readonly progress: number | null
}

/** Tells plugins apart that have the same name in several places. */
export const localPluginKey = ({ name, projectId, directoryPath }: LocalPluginAddress): string =>
  JSON.stringify([projectId, directoryPath, name])

export const localPluginPackageReady = ({ package: { status } }: LocalPlugin): boolean =>
  status === "ready"

/** Null for a package that is there, and for one that nobody is bringing. */
export const getPendingPackage = ({
  package: { status, progress }
}: LocalPlugin): PendingPackage | null =>
  status === "ready" || status === "failed" ? null : { kind: status, progress }

/** A plugin that is on can still be missing in sessions. */
export const localPluginReachesSessions = (plugin: LocalPlugin): boolean =>
  plugin.enabled && plugin.collidesWith.length === 0 && localPluginPackageReady(plugin)

/** Without a project: in sessions that belong to none. */
export function isLocalPluginOnInProject(plugin: LocalPlugin, projectId: string | null): boolean {
  const scope = plugin.exceptions.find((exception) => exception.projectId === projectId) ?? plugin
  const { effective, collidesWith } = scope
  if (effective === undefined || effective === null) return localPluginReachesSessions(plugin)
  return effective === "on" && collidesWith.length === 0 && localPluginPackageReady(plugin)
}
