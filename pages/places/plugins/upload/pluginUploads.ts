/*
 * Runs uploads as mutations and uses the query client's mutation cache as their store, so no
 * component owns them. uploadPlugin adds a mutation and removes it on success; a failed one stays
 * until it is dismissed or a file of the same name is tried again. usePluginUploads reads the same
 * cache to tell what is running and what failed.
 */
import { useMutationState, type MutationOptions } from "@tanstack/react-query"
import {
  MAX_PLUGIN_UPLOAD_BYTES,
  pluginUploadRefusalSchema,
  type PluginUploadProblem,
  type PluginUploadRefusal
} from "#shared/records/plugins/pluginUpload.ts"
import type { Plugin } from "#shared/service/plugins.ts"
import { invalidatePluginLibraryCaches } from "../../../parts/plugins/index.ts"
import {
  apiWithoutReact,
  extractProcedureErrorDetails,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"

/** A file that isn't even sent. */
class UnfitFile extends Error {
  readonly refusal: PluginUploadRefusal

  constructor(problem: PluginUploadProblem) {
    super(problem)
    this.refusal = { problem }
  }
}

/**
 * Finds the uploads in the cache and, joined, names their scope. Mutations of one scope run in
 * turn.
 */
const mutationKey = ["plugins", "upload"]

/** One after the other. They go on, and what failed stays known, when the page is left. */
const uploadOptions: MutationOptions<Plugin, Error, File> = {
  mutationKey,
  scope: { id: mutationKey.join() },
  gcTime: Infinity,
  async mutationFn(file) {
    // A file of exactly the limit still passes. The size is checked first, as it needs no reading.
    if (file.size > MAX_PLUGIN_UPLOAD_BYTES) throw new UnfitFile("too_large")
    // ZIP files begin with the letters PK. Just two bytes are read, and an empty file fails here
    // too. The service can still refuse what passes.
    if ((await file.slice(0, 2).text()) !== "PK") throw new UnfitFile("not_a_zip")
    const form = new FormData()
    form.set("file", file)
    return apiWithoutReact.plugins.upload.mutate(form)
  },
  onSuccess: () => invalidatePluginLibraryCaches({ queryClient, procedureUtils })
}

/** Adds a plugin of the user's. Null when that failed: the page's list of uploads then says so. */
export async function uploadPlugin(file: File): Promise<Plugin | null> {
  const mutations = queryClient.getMutationCache()
  // Whoever tries the file once more has read why it failed.
  for (const failed of mutations.findAll({ mutationKey, status: "error" })) {
    // Compared by name alone, since choosing a file again gives a new File object.
    if ((failed.state.variables as File).name === file.name) mutations.remove(failed)
  }
  const upload = mutations.build(queryClient, uploadOptions)
  try {
    const plugin = await upload.execute(file)
    // Without this a finished upload would stay in the cache for good, because its gcTime is
    // infinite.
    mutations.remove(upload)
    return plugin
  } catch {
    // The failed mutation is left in the cache, where usePluginUploads finds it.
    return null
  }
}

export interface FailedPluginUpload {
  readonly uploadId: number
  readonly fileName: string
  /** Null when the service didn't say, or wasn't there. */
  readonly refusal: PluginUploadRefusal | null
}

export interface PluginUploads {
  readonly isUploading: boolean
  readonly failed: readonly FailedPluginUpload[]
}

export function usePluginUploads(): PluginUploads {
  const uploads = useMutationState<Upload>(
    {
      filters: { mutationKey },
      // A mutation has no variables until it is executed, hence the empty name.
      select: ({ mutationId: uploadId, state: { status, variables, error } }) => ({
        uploadId,
        status,
        fileName: (variables as File | undefined)?.name ?? "",
        refusal: status === "error" ? readRefusal(error) : null
      })
    },
    queryClient
  )
  return {
    isUploading: uploads.some(({ status }) => status === "pending"),
    failed: uploads.filter(({ status }) => status === "error")
  }
}

interface Upload extends FailedPluginUpload {
  readonly status: string
}

export function dismissPluginUpload(uploadId: number): void {
  const mutations = queryClient.getMutationCache()
  // An upload that is already gone is simply not found, so dismissing twice does no harm.
  const upload = mutations.getAll().find(({ mutationId }) => mutationId === uploadId)
  if (upload) mutations.remove(upload)
}

/**
 * Refusals made here carry their reason with them. Those of the service are checked against the
 * schema, and whatever doesn't fit, a lost connection included, becomes null.
 */
function readRefusal(error: unknown): PluginUploadRefusal | null {
  if (error instanceof UnfitFile) return error.refusal
  const reason = extractProcedureErrorDetails(error)?.reason
  return pluginUploadRefusalSchema.safeParse(reason).data ?? null
}
