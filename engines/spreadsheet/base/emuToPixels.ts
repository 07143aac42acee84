/**
 * Turns EMU into pixels without rounding: 19,050 give 2.
 */
const EMU_PER_PIXEL = 9525

/** At 100 %. */
export const emuToPixels = (emu: number): number => emu / EMU_PER_PIXEL
