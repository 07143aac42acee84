export { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
