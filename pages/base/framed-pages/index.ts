export { listenToFrame, type FrameListener } from "./listenToFrame.ts"
