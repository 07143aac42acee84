/*
 * Returns a copy of the form's record in which the fields that the product type and interaction
 * mode don't allow are emptied. The record passed in stays as it is.
 */
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/index.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { isSettingWrite, type ChatInputSettings } from "../settings/ChatInputSettings.ts"

/** Leaves out what the place of the composer can't send, whatever has brought it into the form. */
export function coerceSubmitPayloadByMode(
  payload: ChatInputRecord,
  {
    productType,
    settings: { interactionMode, workflows }
  }: { readonly productType: ProductType; readonly settings: ChatInputSettings }
): ChatInputRecord {
  const isWork = productType === PRODUCT_TYPES.WORK
  const hasComments = interactionMode === "default"
  // In "default" mode comments and annotations both stay, in "text-only" just the annotations; for
  // WORK the annotations go in either mode.
  const hasAnnotations = !isWork && (hasComments || interactionMode === "text-only")
  // The later keys replace those of the payload. Outside WORK the last spread adds nothing, so
  // agent, connectors and workflow stay.
  return {
    ...payload,
    reviewComments: hasComments ? payload.reviewComments : [],
    annotations: hasAnnotations ? payload.annotations : [],
    ...(isWork && {
      agent: null,
      connectors: [],
      workflow: isSettingWrite(workflows) ? payload.workflow : null
    })
  }
}
