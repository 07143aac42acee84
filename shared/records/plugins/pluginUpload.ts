import { z } from "zod"

/** Of the ZIP file. */
export const MAX_PLUGIN_UPLOAD_BYTES = 20 * 1024 * 1024

/** Why a file is no plugin, or none that can be added. */
const pluginUploadProblemSchema = z.enum([
  "too_large",
  "not_a_zip",
  "damaged",
  "too_many_files",
  "contents_too_large",
  "unsafe_path",
  "no_manifest",
  "invalid_manifest",
  "invalid_component_name",
  "no_components",
  "reserved_name",
  "name_taken"
])
export type PluginUploadProblem = z.infer<typeof pluginUploadProblemSchema>

/** The reason that the service gives with a refusal. */
export const pluginUploadRefusalSchema = z.object({
  problem: pluginUploadProblemSchema,
  /** The name or the path that is wrong. */
  culprit: z.string().exactOptional()
})
export type PluginUploadRefusal = z.infer<typeof pluginUploadRefusalSchema>
