export { formatTime } from "./formatTime.ts"
export type { Spectrum } from "./spectrum.ts"
export { VoiceGrid } from "./VoiceGrid.tsx"
