export { makeAppIcons, type AppIcons } from "./makeAppIcons.ts"
