const EMU_PER_PIXEL = 9525
export const EMU_PER_POINT = 12_700
const ANGLES_PER_DEGREE = 60_000

// Commands count in whole units of the file.

export const presentationPixelsToEmu = (pixels: number): number =>
  Math.round(pixels * EMU_PER_PIXEL)
export const presentationEmuToPixels = (emu: number): number => emu / EMU_PER_PIXEL
export const presentationDegreesToAngle = (degrees: number): number =>
  Math.round(degrees * ANGLES_PER_DEGREE)
export const presentationAngleToDegrees = (angle: number): number => angle / ANGLES_PER_DEGREE
