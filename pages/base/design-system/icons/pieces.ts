/**
 * A circle as path data.
 * @__NO_SIDE_EFFECTS__
 */
export function ring(centreX: number, centreY: number, radius: number): string {
  const half = `a${radius} ${radius} 0 0 0 0`
  return `M${centreX} ${centreY - radius}${half} ${2 * radius}${half} ${-2 * radius}z`
}

// Shapes that several icons share, so that they stay alike.

export const circle = ring(12, 12, 8)
export const square = "M4 4h16v16H4z"
export const screen = "M4 5h16v14H4z"
export const windowButtons = "M8 9h0M11.5 9h0"
export const check = "M8.5 12.5l2.5 2.5 4.5-5"

export const page = "M5 4h9l5 5v11H5z"
export const pageFold = "M13 4v6h6"
export const folder = "M4 8h16v11H4z"
export const folderTab = "M4 8V4h6l2 4"
export const calendar = "M3 4h18v17H3z"
export const calendarTop = "M3 9h18M7 4V2M17 4V2"
export const clipboard = "M8.5 5H5v15h14V5h-3.5"
export const clip = "M8.5 3.5h7v4h-7z"
export const bubble = "M4 5h16v11h-8l-5 4v-4H4z"
export const roundBubble = "M12 4a8 8 0 1 1 0 16H4v-8a8 8 0 0 1 8-8z"

// The same with room for a sign in their corner.
export const cutPage = "M9 20H5V4h9l5 5v1"
export const cutFolder = "M10 19H4V8h16v2"
export const cutScreen = "M10 19H4V5h16v5"
export const cutCalendar = "M9 21H3V4h18v5"
export const cutBubble = "M11 5H4v11h3v4l5-4h8v-2"

// Signs for the lower corner at the end, 8 units wide.
export const plusSign = "M17 14v6M14 17h6"
export const penSign = "M12.5 20v-3l5-5 3 3-5 5z"
export const arrowSign = "M13 17h5M17 13.5l3.5 3.5-3.5 3.5"
export const sparkleSign = "M16.5 11l1.9 3.6 3.6 1.9-3.6 1.9-1.9 3.6-1.9-3.6-3.6-1.9 3.6-1.9z"
