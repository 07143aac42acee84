/*
 * Turns the composer's fields into a payload that can be sent, or shows a toast and gives null.
 * The checks run from the cheapest to the fullest: whether files are allowed, whether one is still
 * uploading, and then whether the payload is valid.
 */
import { toast, useSivoStableCallback } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { canUseConnectorReferences } from "./composerSettings.ts"
import {
  getCodeSubmitErrorTranslationKey,
  getInitialSessionPayloadFromFormData,
  type CodeMessageData,
  type SkillAccess
} from "./payload/codeMessagePayload.ts"

interface MessagePlace {
  readonly hostKind: string
  readonly skillAccess: SkillAccess
  readonly canUseFileUpload: boolean
}

/** Reads a message out of the composer's fields. Null: it can't be sent, and the user has been told why. */
export function useReadMessage({ hostKind, skillAccess, canUseFileUpload }: MessagePlace) {
  const t = useTranslations("Code")
  return useSivoStableCallback((data: CodeMessageData) => {
    if (!canUseFileUpload && data.files.length > 0) {
      toast.error(t("composer.files_not_taken"))
      return null
    }
    // Must come before the payload is built, as a file that is under way has no reference to send
    // yet.
    if (data.files.some((file) => file.is === "local-file" && file.upload.status === "uploading")) {
      toast.info(t("composer.files_uploading"))
      return null
    }
    const payload = getInitialSessionPayloadFromFormData({
      data,
      canUseFileUpload,
      skillAccess,
      canUseConnectorReferences: canUseConnectorReferences(hostKind)
    })
    if (payload.status === "valid") return payload.value
    if (payload.status === "empty") toast.info(t("composer.nothing_to_send"))
    else {
      const { error } = payload
      // Only a missing skill has a name to show; other messages get an empty label.
      const label = error.type === "missing_skill_id" ? error.label : ""
      toast.error(t(getCodeSubmitErrorTranslationKey(error), { label }))
    }
    return null
  })
}
