/*
 * Icons for messages, people, voice and mail. They combine path strings written here with shared
 * ones from `pieces.ts`, which can be joined in one string because a path may hold several
 * separate shapes. Icons of one family reuse the same outline, so a change to a shared piece
 * reaches all of them.
 */
import { drawIcon } from "./drawIcon.tsx"
import {
  arrowSign,
  bubble,
  circle,
  cutBubble,
  cutScreen,
  penSign,
  plusSign,
  ring,
  roundBubble,
  screen
} from "./pieces.ts"

export const IconChatBubble = drawIcon({ accent: bubble })
/**
 * The plus is centred on (17.5, 7), at the upper right; `IconBotPlus` has it at the same place.
 */
export const IconChatBubblePlus = drawIcon({ accent: cutBubble, lines: "M17.5 4v6M14.5 7h6" })
export const IconChatBubbleFlag = drawIcon({
  accent: "M14 4h7v5h-7z",
  lines: "M10 5H4v11h3v4l5-4h8v-3M14 9v4"
})
export const IconChatBubbleArrowRight = drawIcon({
  accent: cutBubble,
  lines: "M13 7h7M17.5 3.5L21 7l-3.5 3.5",
  followsText: true
})
export const IconMsg = drawIcon({ lines: roundBubble })
export const IconMsgPlus2 = drawIcon({ accent: roundBubble, lines: "M12 8.5v7M8.5 12h7" })
export const IconMsgArrowLeft = drawIcon({
  accent: roundBubble,
  lines: "M16 12H8M11.5 8.5L8 12l3.5 3.5",
  followsText: true
})
export const IconMsgArrowRight2 = drawIcon({
  accent: roundBubble,
  lines: "M8 12h8M12.5 8.5L16 12l-3.5 3.5",
  followsText: true
})
/**
 * Two lines of text and, through `h0`, a dot at the end of the second.
 */
export const IconMsgContent = drawIcon({
  accent: roundBubble,
  lines: "M8.5 10h7M8.5 14h3M15.5 14h0"
})
export const IconMsgSmile2 = drawIcon({
  accent: roundBubble,
  lines: "M9.5 9.5h0M14.5 9.5h0M8.5 13.5c1.5 2.5 5.5 2.5 7 0"
})
/**
 * Only the corner at the lower left is a longer line; the rest are dashes of about half a unit
 * around the bubble.
 */
export const IconMsgDotted = drawIcon({
  lines:
    "M4 17v3h3M4 12.5v-.5M5.5 7.3l.4-.5M9.5 4.4l.5-.2M14 4.2l.5.2M18.1 6.8l.4.5M20 11.75v.5M18.5 16.7l-.4.5M14.5 19.6l-.5.2"
})
export const IconFaceSmile = drawIcon({
  accent: circle,
  lines: "M8 14c2 2.7 6 2.7 8 0",
  dots: "M9 9.5h0M15 9.5h0"
})
export const IconUser = drawIcon({
  accent: ring(12, 8, 4),
  lines: "M5 20v-4h14v4"
})
/**
 * The head sits at x 10 instead of 12 and the shoulders stop at x 10, which leaves the right side
 * to the sign. `IconUserPen` does the same.
 */
export const IconUserPlus = drawIcon({
  accent: ring(10, 8, 4),
  lines: `M4 20v-4h6${plusSign}`
})
export const IconUserPen = drawIcon({
  accent: ring(10, 8, 4),
  lines: `M4 20v-4h6${penSign}`
})
/**
 * The second person is half a head and one shoulder. Its arc runs from y 5 to 12, as high as the
 * first head: 8.5 ± 3.5.
 */
export const IconUsers2 = drawIcon({
  accent: ring(9, 8.5, 3.5),
  lines: "M3.5 19v-3h11v3M15.5 5a3.5 3.5 0 0 1 0 7M18.5 16h2v3"
})
export const IconCrowd = drawIcon({
  accent: ring(12, 7, 2.5),
  lines: `M8 20v-6h8v6M4 20v-4M20 20v-4${ring(5, 10, 1.5)}${ring(19, 10, 1.5)}`
})
export const IconIdBadge = drawIcon({
  accent: screen,
  lines: `${ring(8.5, 9.5, 1.5)}M7.5 15.5h2M14 10h2.5M14 14h2.5`
})
export const IconMicrophone = drawIcon({
  accent: "M8.5 4h7v9h-7z",
  lines: "M5 11c0 4 3 6 7 6s7-2 7-6M12 17v4"
})
/**
 * Five bars, 4 units apart, that shrink evenly from the middle: 14, 8 and 2 units high.
 */
export const IconVoice = drawIcon({
  accent: "M12 5v14",
  lines: "M4 11v2M8 8v8M16 8v8M20 11v2"
})
export const IconEnvelope = drawIcon({ accent: screen, lines: "M5.5 8l6.5 5.5L18.5 8" })
/**
 * The same flap as `IconEnvelope`, on the cut screen, with the arrow added to the lines.
 */
export const IconEnvelopeArrowRight = drawIcon({
  accent: cutScreen,
  lines: `M5.5 8l6.5 5.5L18.5 8${arrowSign}`,
  followsText: true
})
export const IconPhoneVolume = drawIcon({
  accent: "M4 4h4.5L10 9l-2 1.5A11 11 0 0 0 13.5 16l1.5-2 5 1.5V20C10 20 4 14 4 4z",
  lines: "M14 4a6 6 0 0 1 6 6"
})
export const IconBot = drawIcon({
  accent: "M4 8h16v11H4z",
  lines: "M12 8V4M8.5 13v1.5M15.5 13v1.5"
})
export const IconBotPlus = drawIcon({
  accent: "M11 10H4v10h15v-6",
  lines: "M8 10V6M8.5 14v2M14.5 14v2M17.5 4v6M14.5 7h6"
})
