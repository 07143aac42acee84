/** Heights above and below the baseline that a cell of the face has, in em. */
export interface FaceMetrics {
  readonly ascent: number
  readonly descent: number
}

const common: FaceMetrics = { ascent: 0.905, descent: 0.212 }

const byFace = new Map<string, FaceMetrics>([
  ["times new roman", { ascent: 0.891, descent: 0.216 }],
  ["courier new", { ascent: 0.833, descent: 0.3 }],
  ["calibri", { ascent: 0.952, descent: 0.269 }],
  ["cambria", { ascent: 0.95, descent: 0.222 }],
  ["tahoma", { ascent: 1, descent: 0.207 }],
  ["verdana", { ascent: 1.005, descent: 0.21 }],
  ["segoe ui", { ascent: 1.079, descent: 0.251 }],
  ["symbol", { ascent: 1.005, descent: 0.22 }],
  ["wingdings", { ascent: 0.898, descent: 0.211 }]
])

/** Of the faces that most pictures use; others count as one of their kind. */
export function faceMetrics(face: string): FaceMetrics {
  return byFace.get(face.trim().toLowerCase()) ?? common
}
