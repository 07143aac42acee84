import type { LocalPlugin, LocalPluginAddress } from "#shared/records/local-plugins/LocalPlugin.ts"

/** An address without a folder means whichever folder of the project has the plugin. */
export const findLocalPlugin = (
  plugins: readonly LocalPlugin[],
  { name, projectId, directoryPath }: LocalPluginAddress
): LocalPlugin | undefined =>
  plugins.find(
    (plugin) =>
      plugin.name === name &&
      plugin.projectId === projectId &&
      (directoryPath === null || plugin.directoryPath === directoryPath)
  )
