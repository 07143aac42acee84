export { Canva } from "./lateCanva.ts"
