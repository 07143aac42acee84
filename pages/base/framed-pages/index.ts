export { listenToFrame } from "./listenToFrame.ts"
