export { RecorderWindow, type RecorderWindowOptions } from "./RecorderWindow.ts"
