/*
 * Builds the address of a plugin's page, with name and project each escaped as one path segment.
 */
import type { LocalPluginAddress } from "#shared/records/local-plugins/LocalPlugin.ts"
import { codeRoutes } from "../../../../service/navigation/index.ts"

/** Names the folder of the project that holds the plugin. */
export const CHECKOUT_PARAM = "checkout"

export function localPluginHref({ name, projectId, directoryPath }: LocalPluginAddress): string {
  const local = `${codeRoutes.plugins()}/local`
  // Without a project the folder is left out, even if there is one.
  if (projectId === null) return `${local}/${encodeURIComponent(name)}`
  const page = `${local}/project/${encodeURIComponent(projectId)}/${encodeURIComponent(name)}`
  // Folder “/home/n&m” of project “p” ends up as ?checkout=%2Fhome%2Fn%26m.
  return directoryPath === null
    ? page
    : `${page}?${new URLSearchParams({ [CHECKOUT_PARAM]: directoryPath })}`
}
