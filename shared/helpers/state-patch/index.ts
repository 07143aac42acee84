export { apply, applyPatch, removeAppendTextPatch } from "./applyPatch.ts"
export { addAppendTextPatch, diff } from "./diff.ts"
export { escapeKey, getAtPath } from "./pointer.ts"
export { createPatchSchema, isRootPatch, type StatePatch } from "./StatePatch.ts"
