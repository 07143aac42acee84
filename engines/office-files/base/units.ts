/** 914400 to the inch, 12700 to the point, 9525 to the pixel. */
export type Emu = number & { readonly unit?: "EMU" }
/** Sixty-thousandths of a degree, clockwise. */
export type OoxmlAngle = number & { readonly unit?: "angle" }
/** Thousandths of a percent: 100000 is 100 %. */
export type OoxmlPercent = number & { readonly unit?: "percent" }

// Plain numbers fit each of these units; a number of one unit doesn't fit another.

export const asEmu = (value: number): Emu => value
export const asOoxmlAngle = (value: number): OoxmlAngle => value
export const asOoxmlPercent = (value: number): OoxmlPercent => value
