/*
 * Takes care of records that leave the picture as it is, and of text justification, which it keeps
 * in the state. The empty handlers matter: through them `recordFamily` answers true, so these
 * types count as handled.
 */
import { EMR } from "../replay/emfRecordTypes.ts"
import { recordFamily } from "../replay/recordFamily.ts"

/** Records about printers, colour profiles and the like, none of which changes a picture here. */
const EMF_NO_EFFECT_RECORDS = [
  EMR.setMapperFlags,
  EMR.setMetaRgn,
  EMR.realizePalette,
  EMR.setIcmMode,
  EMR.createColorSpace,
  EMR.setColorSpace,
  EMR.deleteColorSpace,
  EMR.glsRecord,
  EMR.glsBoundedRecord,
  EMR.pixelFormat,
  EMR.drawEscape,
  EMR.extEscape,
  EMR.forceUfiMapping,
  EMR.namedEscape,
  EMR.colorCorrectPalette,
  EMR.setIcmProfileA,
  EMR.setIcmProfileW,
  EMR.setLayout,
  EMR.setLinkedUfis,
  EMR.colorMatchToTargetW,
  EMR.createColorSpaceW
]

export const handleEmfGdiMiscRecord = recordFamily({
  ...Object.fromEntries(EMF_NO_EFFECT_RECORDS.map((recType) => [recType, () => {}])),
  [EMR.setTextJustification]: ({ view, state }, dataOff, recSize) => {
    if (recSize < 16) return
    const extra = view.getInt32(dataOff, true)
    const count = view.getInt32(dataOff + 4, true)
    // The extra is signed, and a negative one is kept. 12 over 3 is stored, while 0 or a count
    // below 1 ends the justification set before.
    if (extra !== 0 && count > 0) state.textJustification = { extra, count }
    else delete state.textJustification
  }
})
