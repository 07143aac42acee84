export { followPlaces } from "./places/followPlaces.ts"
export type { WatchedPlaces } from "./places/WatchTarget.ts"
export { followTree } from "./tree/followTree.ts"
