/*
 * Changes the state that later records draw with: text spacing, layout and colours on the player,
 * modes in rCtx.state, and origins and extents in rCtx.mapping. Handlers that change the mapping
 * or layout end with applyMapping, which must run before anything is drawn with the new values.
 * Saving and restoring keeps two stacks in step, `p.saved` for the player's own fields and
 * rCtx.stateStack for the rest.
 */
import { restoreDc, saveDc } from "../emf/dcRecords.ts"
import {
  canSetExtents,
  fixIsotropic,
  MM,
  setMapMode,
  type MappingRecord
} from "../replay/mapping.ts"
import { setWmfColor } from "./colors.ts"
import { applyMapping } from "./WmfPlayer.ts"
import { withWords, wmfRecordTable, type WmfRecordHandler } from "./wmfRecordFamily.ts"
import { META } from "./wmfRecordTypes.ts"

/** The records that set the mapping and what is drawn with. */
export const wmfStateRecords = wmfRecordTable({
  [META.saveDc]: (p) => {
    const { palette, pen, brush, textColor, bkColor, charExtra, justifyExtra, justifyCount } = p
    const colors = { palette, pen, brush, textColor, bkColor }
    p.saved.push({ ...colors, charExtra, justifyExtra, justifyCount, layout: p.layout })
    saveDc(p.rCtx)
  },
  [META.restoreDc]: withWords(1, (p, relative = -1) => {
    // Must come first, because the length it leaves in stateStack picks the player's entry. If
    // three states were saved and one is left, `p.saved[1]` is copied back and `p.saved` is cut to
    // one entry. If nothing was taken off, the lookup gives undefined, which Object.assign
    // ignores.
    restoreDc(p.rCtx, relative)
    const { length } = p.rCtx.stateStack
    Object.assign(p, p.saved[length])
    p.saved.length = length
  }),
  [META.setLayout]: withWords(1, (p, layout = 0) => {
    p.layout = layout
    applyMapping(p)
  }),
  [META.setBkMode]: withWords(1, (p, mode = 2) => {
    p.rCtx.state.bkMode = mode
  }),
  [META.setRop2]: withWords(1, (p, rop2 = 13) => {
    // A value out of range leaves the former mode in force.
    if (rop2 >= 1 && rop2 <= 16) p.rCtx.state.rop2 = rop2
  }),
  [META.setPolyFillMode]: withWords(1, (p, mode = 1) => {
    p.rCtx.state.polyFillMode = mode
  }),
  [META.setStretchBltMode]: withWords(1, (p, mode = 1) => {
    p.rCtx.state.stretchBltMode = mode
  }),
  [META.setTextAlign]: withWords(1, (p, align = 0) => {
    p.rCtx.state.textAlign = align
  }),
  [META.setTextCharExtra]: withWords(1, (p, extra = 0) => {
    p.charExtra = extra
  }),
  [META.setTextJustification]: withWords(2, (p, count = 0, extra = 0) => {
    p.justifyCount = count
    p.justifyExtra = extra
  }),
  [META.setTextColor]: (p, dataOff, recEnd) => {
    // The colour is one unsigned 32-bit value, so it is read here and not through withWords, which
    // gives signed 16-bit words.
    if (dataOff + 4 <= recEnd) setWmfColor(p, "text", p.view.getUint32(dataOff, true))
  },
  [META.setBkColor]: (p, dataOff, recEnd) => {
    if (dataOff + 4 <= recEnd) setWmfColor(p, "bk", p.view.getUint32(dataOff, true))
  },
  [META.setMapMode]: withWords(1, (p, mode = 0) => {
    const m = p.rCtx.mapping
    // The picture fills its surface, whatever its device was: only metric units fix a size of their own.
    if (mode >= MM.loMetric && mode <= MM.twips) setMapMode(m, mode)
    else m.mode = MM.anisotropic
    applyMapping(p)
  }),
  [META.setWindowOrg]: mapping((m, y, x) => {
    m.winOrg = { x, y }
  }),
  [META.setWindowExt]: mapping((m, cy, cx) => {
    // A zero extent is ignored and the former one stays.
    if (canSetExtents(m) && cx !== 0 && cy !== 0) m.winExt = { cx, cy }
  }),
  [META.setViewportOrg]: mapping((m, y, x) => {
    m.vpOrg = { x, y }
  }),
  [META.setViewportExt]: mapping((m, cy, cx) => {
    if (canSetExtents(m) && cx !== 0 && cy !== 0) m.vpExt = { cx, cy }
  }),
  [META.offsetWindowOrg]: mapping((m, y, x) => {
    m.winOrg = { x: m.winOrg.x + x, y: m.winOrg.y + y }
  }),
  [META.offsetViewportOrg]: mapping((m, y, x) => {
    m.vpOrg = { x: m.vpOrg.x + x, y: m.vpOrg.y + y }
  }),
  [META.scaleWindowExt]: withWords(4, (p, yDenom = 0, yNum = 0, xDenom = 0, xNum = 0) => {
    const m = p.rCtx.mapping
    // One zero denominator drops the record for both axes, so the extents never become infinite or
    // NaN.
    if (!canSetExtents(m) || xDenom === 0 || yDenom === 0) return
    // Scales the current extent, so repeated records add up: 1000 by 1/2 gives 500, and the same
    // record again gives 250.
    m.winExt = { cx: (m.winExt.cx * xNum) / xDenom, cy: (m.winExt.cy * yNum) / yDenom }
    applyMapping(p)
  }),
  [META.scaleViewportExt]: withWords(4, (p, yDenom = 0, yNum = 0, xDenom = 0, xNum = 0) => {
    const m = p.rCtx.mapping
    if (!canSetExtents(m) || xDenom === 0 || yDenom === 0) return
    m.vpExt = { cx: (m.vpExt.cx * xNum) / xDenom, cy: (m.vpExt.cy * yNum) / yDenom }
    applyMapping(p)
  })
})

/**
 * Wraps a change to origins or extents so that fixIsotropic sees the new values and applyMapping
 * sees the corrected ones. Both run even when `change` refuses its values. The arguments keep the
 * record's order, y before x.
 */
function mapping(change: (m: MappingRecord, y: number, x: number) => void): WmfRecordHandler {
  return withWords(2, (p, y = 0, x = 0) => {
    change(p.rCtx.mapping, y, x)
    fixIsotropic(p.rCtx.mapping)
    applyMapping(p)
  })
}
