export { PluginIcon } from "./icon/PluginIcon.tsx"
export type { PluginIconRecord } from "./icon/PluginIconRecord.ts"
export { parsePluginIcon } from "./icon/getPluginIconDrawing.ts"
export { WorkflowIcon, LibrariesLexiconIcon, ConnectorsLexiconIcon } from "./icon/lexiconIcons.tsx"
export { readPluginIcon } from "./icon/readPluginIcon.ts"
export { invalidatePluginLibraryCaches } from "./invalidatePluginLibraryCaches.ts"
export { getPluginTitle } from "./local/getPluginTitle.ts"
export {
  getPendingPackage,
  isLocalPluginOnInProject,
  localPluginKey,
  type PendingPackage
} from "./local/localPluginRules.ts"
export { localPluginsOnInProject, type ProjectPlugin } from "./local/localPluginsOnInProject.ts"
export { getTitles, toPluginDirectory, type PluginDirectory } from "./local/toPluginDirectory.ts"
export { useLocalPluginDirectory } from "./local/useLocalPluginDirectory.ts"
export { followPackages, useLocalPluginList } from "./local/useLocalPluginList.ts"
export { useLocalPluginsHost } from "./local/useLocalPluginsHost.ts"
export { getPluginPath, PLUGINS_PATH } from "./pluginPaths.ts"
export { useLibraryPlugins } from "./useLibraryPlugins.ts"
