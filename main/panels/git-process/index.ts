export { makeRunGit, type GitSetting, type RunGit } from "./makeRunGit.ts"
