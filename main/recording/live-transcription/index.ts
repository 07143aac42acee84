export { resolveWendleWsURL, type WsUrlSources } from "./resolveWendleWsURL.ts"
export {
  startLiveStream,
  type LiveStream,
  type LiveStreamEnd,
  type LiveStreamOptions
} from "./startLiveStream.ts"
