/*
 * Draws the icons of files, folders, pictures, charts, books and calendars, nearly all by handing
 * path data to drawIcon, which returns the component. The shared pieces can be joined as plain
 * strings because each begins with an absolute M and so starts a new subpath wherever the last one
 * ended. A closed outline such as page can be filled in a chosen item; the cut ones are open,
 * which leaves a corner free for a sign.
 */
import { accentLine, drawIcon, line } from "./drawIcon.tsx"
import { Icon, type IconProps } from "./Icon.tsx"
import {
  arrowSign,
  calendar,
  calendarTop,
  circle,
  clip,
  clipboard,
  cutCalendar,
  cutFolder,
  cutPage,
  folder,
  folderTab,
  page,
  pageFold,
  penSign,
  plusSign,
  ring,
  screen,
  sparkleSign
} from "./pieces.ts"

export const IconFile = drawIcon({ accent: page, lines: pageFold })
export const IconFilePlus = drawIcon({ accent: cutPage, lines: pageFold + plusSign })
/**
 * The pen takes the accent layer and the page goes into the lines, so a chosen item fills the
 * closed pen while the open page stays an outline.
 */
export const IconFilePen = drawIcon({ accent: penSign, lines: cutPage + pageFold })
export const IconFileSparkle = drawIcon({ accent: cutPage, lines: pageFold, solid: sparkleSign })
/**
 * The handle starts at 18, 18, about 3.5 from the centre of the ring. The ring's stroke covers 2
 * to 4 from there, so the two join without a gap.
 */
export const IconFileSearch = drawIcon({
  accent: ring(15.5, 15.5, 3),
  lines: `${cutPage}${pageFold}M18 18l2.5 2.5`
})
export const IconFileCode = drawIcon({
  accent: cutPage,
  lines: `${pageFold}M14.5 14l-3 3 3 3M17.5 14l3 3-3 3`
})
export const IconFileChartBar = drawIcon({
  accent: "M8 20H5V4h9l5 5",
  lines: `${pageFold}M12 19v1M16 16v4M20 13v7`
})
export const IconFolder = drawIcon({ accent: folder, lines: folderTab })
export const IconFolderOpen = drawIcon({
  accent: "M4 19l3-8h13.5l-3 8z",
  lines: "M4 19V4h6l2 3h6v4"
})
export const IconFolderPlus = drawIcon({ accent: cutFolder, lines: folderTab + plusSign })
export const IconFolderMinus = drawIcon({ accent: cutFolder, lines: `${folderTab}M14 17h6` })
/**
 * The ring reaches from 12 to 21, so the folder's outline ends one unit sooner than cutFolder
 * does, at 9, 19 and at 20, 9.
 */
export const IconFolderBan = drawIcon({
  accent: ring(16.5, 16.5, 4.5),
  lines: `M9 19H4V8h16v1${folderTab}M13.5 13.5l6 6`
})
export const IconFolderArrowRight = drawIcon({
  accent: cutFolder,
  lines: folderTab + arrowSign,
  followsText: true
})
export const IconFolderUpload = drawIcon({
  accent: cutFolder,
  lines: `${folderTab}M17 20v-5M13.5 16.5L17 13l3.5 3.5`
})
export const IconImage = drawIcon({
  accent: screen,
  lines: "M6 16l3.5-4 3.5 3.5 2-2 3 2.5M15.5 9h.5"
})
export const IconImagePlus = drawIcon({
  accent: "M11 5H4v14h16v-5",
  lines: "M6 16l3.5-4 3.5 3.5 2-2 3 2.5M17.5 4v6M14.5 7h6"
})
export const IconAlbum = drawIcon({
  accent: "M4 8h16v12H4z",
  lines: "M7 4h10M7 17l3-3.5 2.5 2.5 2-1.5 2.5 2.5"
})
export const IconCircleImage = drawIcon({
  accent: circle,
  lines: "M5.5 16.5L10 12l4.5 4.5 2-2 2 2M15 9h0"
})
export const IconChartArea = drawIcon({ accent: "M8 16v-4l4-4 3 3 5-5v10z", lines: "M4 4v16h16" })
export const IconChartBar = drawIcon({ accent: "M9 15v1M13 10v6M17 6v10", lines: "M4 4v16h16" })
/**
 * The accent half closes along the spine at x = 12. The other half is left open there, so the
 * spine is drawn once.
 */
export const IconBook = drawIcon({
  accent: "M12 6c-2-1.5-5-2-8-2v13c3 0 6 .5 8 2z",
  lines: "M12 19c2-1.5 5-2 8-2V4c-3 0-6 .5-8 2"
})
export const IconBookBookmark = drawIcon({
  accent: "M11 4h5v8l-2.5-2-2.5 2z",
  lines: "M11 4H5v16h14V4h-3M5 16h14"
})

export function IconBooks(props: IconProps) {
  return (
    <Icon {...props}>
      <rect {...accentLine} x="4" y="4" width="5" height="16" />
      <path {...line} d="M9 8h5v12H9M14.5 5l3.5-1 3 15-3.5 1z" />
    </Icon>
  )
}

export const IconNotebook = drawIcon({ accent: "M7 4h12v16H7z", lines: "M5 8h3M5 12h3M5 16h3" })
export const IconNotebookBookmark = drawIcon({
  accent: "M11 4h5v8l-2.5-2-2.5 2z",
  lines: "M11 4H7v16h12V4h-3M5 8h3M5 12h3M5 16h3"
})
export const IconNewspaper = drawIcon({
  accent: "M4 4h13v16H4z",
  lines: "M17 9h3v11h-3M8 8h5M8 12h5M8 16h2"
})
export const IconStorage = drawIcon({
  accent: "M12 4c4.5 0 8 1.3 8 3s-3.5 3-8 3-8-1.3-8-3 3.5-3 8-3z",
  lines: "M4 7v10c0 1.7 3.5 3 8 3s8-1.3 8-3V7M4 12c0 1.7 3.5 3 8 3s8-1.3 8-3"
})
export const IconCalendar = drawIcon({ accent: calendarTop, lines: calendar })
export const IconCalendarCheck = drawIcon({
  accent: calendar,
  lines: `${calendarTop}M9 14.5l2.2 2.2 3.8-3.8`
})
export const IconCalendarXmark = drawIcon({
  accent: calendar,
  lines: `${calendarTop}M10 13l4 4M14 13l-4 4`
})
export const IconCalendarClock = drawIcon({
  accent: ring(16, 16, 4.5),
  lines: `${cutCalendar}${calendarTop}M16 14v2h1.5`
})

/**
 * In the last path, fill has to come after the spread of line, whose own fill is "none". The
 * clipboard's top edge is open from 8.5 to 15.5, just the width of the clip.
 */
export function IconReport(props: IconProps) {
  return (
    <Icon {...props}>
      <path {...accentLine} d={clip} />
      <path {...line} d={`${clipboard}M8.5 17c3 0 6.5-1.5 7-5`} />
      <path {...line} fill="currentColor" d="M9.5 12.5h1l-.5-1z" />
    </Icon>
  )
}
