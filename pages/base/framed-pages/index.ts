export { takeGuestClick } from "./guestClicks.ts"
export { GuestFrame } from "./GuestFrame.tsx"
export { listenToFrame } from "./listenToFrame.ts"
export { sandboxedHtmlDocument } from "./sandboxedHtmlDocument.ts"
