/*
 * Asks for one plugin's details. Only the three address fields are sent, even when a whole plugin
 * is passed.
 */
import type { LocalPluginAddress } from "#shared/records/local-plugins/LocalPlugin.ts"
import { useCodeQuery } from "../../../../service/code-procedures/index.ts"

export const useLocalPluginDetails = ({ name, projectId, directoryPath }: LocalPluginAddress) =>
  useCodeQuery(({ sessionConfig }) =>
    sessionConfig.readHostPluginDetails.queryOptions({ name, projectId, directoryPath })
  )
