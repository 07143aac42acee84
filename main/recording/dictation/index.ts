export { dictation } from "./dictation.ts"
