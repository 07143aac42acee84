import type { LocalPluginList } from "#shared/records/local-plugins/LocalPlugin.ts"
import { useCodeQuery, type CodeQueryOptions } from "../../../service/code-procedures/index.ts"
import { getPendingPackage } from "./localPluginRules.ts"

const PENDING_READ_MS = 1500

/** All plugins of this machine, and of the projects on it. */
export const useLocalPluginList = (
  options: Pick<CodeQueryOptions<LocalPluginList>, "isEnabled" | "staleTime" | "getNextReadMs"> = {}
) => useCodeQuery(({ sessionConfig }) => sessionConfig.listHostPlugins.queryOptions(), options)

/** For `getNextReadMs`, where packages are seen on their way. */
export const followPackages = ({ plugins }: LocalPluginList): number | null =>
  plugins.some(getPendingPackage) ? PENDING_READ_MS : null
