/*
 * Shows a notice for each failed upload and turns its refusal into words. The failures live in the
 * shared uploads, so dismissing one there also takes it off this list.
 */
import {
  MAX_PLUGIN_UPLOAD_BYTES,
  type PluginUploadRefusal
} from "#shared/records/plugins/pluginUpload.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { PluginUploadFailureNotice } from "./PluginUploadFailureNotice.tsx"
import { dismissPluginUpload, usePluginUploads } from "./pluginUploads.ts"

/** The files that were not added, until the user has read why. */
export function PluginUploadFailures() {
  const { failed } = usePluginUploads()
  const getMessage = useFailureMessage()
  if (failed.length === 0) return null
  return (
    <div className="mb-4 flex flex-col gap-2">
      {failed.map(({ uploadId, fileName, refusal }) => (
        <PluginUploadFailureNotice
          key={uploadId}
          failure={{ fileName, message: getMessage(refusal) }}
          onDismiss={() => dismissPluginUpload(uploadId)}
        />
      ))}
    </div>
  )
}

function useFailureMessage(): (refusal: PluginUploadRefusal | null) => string {
  const t = useTranslations("Plugins.upload.errors")
  const format = useFormatter()
  return (refusal) => {
    // No known reason, as when the connection failed, gives the general message.
    if (!refusal) return t("failed")
    const { problem, culprit = "" } = refusal
    // From bytes to megabytes of 1024 times 1024: 20971520 bytes read as 20.
    const size = format.number(MAX_PLUGIN_UPLOAD_BYTES / 1024 / 1024, {
      style: "unit",
      unit: "megabyte"
    })
    // With a culprit the message can name the file that is too large; without one the general text
    // below is used.
    if (problem === "contents_too_large" && culprit)
      return t("contents_too_large_file", { culprit })
    // The problem is itself the translation key, so a new problem needs a text of that name.
    return t(problem, { culprit, size })
  }
}
