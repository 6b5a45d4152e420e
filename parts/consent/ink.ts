export interface SignatureExtras {
  /** The existing signature, as the data address of a PNG. */
  canvasValue?: string
}

export type Point = readonly [x: number, y: number]
/** The points of one stroke. */
export type Stroke = Point[]

const middle = ([x, y]: Point, [toX, toY]: Point): Point => [(x + toX) / 2, (y + toY) / 2]

/**
 * Draws a stroke from the point with the index `from`. The curve passes through the midpoints between the points, which
 * smooths fast signatures, and ends at the last point.
 */
export function drawStroke(context: CanvasRenderingContext2D, stroke: Stroke, from = 1): void {
  context.lineWidth = 5
  context.lineCap = context.lineJoin = 'round'
  context.beginPath()
  context.moveTo(...(from > 1 ? middle(stroke[from - 2]!, stroke[from - 1]!) : stroke[0]!))
  for (let at = from; at < stroke.length; at++) {
    context.quadraticCurveTo(...stroke[at - 1]!, ...middle(stroke[at - 1]!, stroke[at]!))
  }
  const [x, y] = stroke.at(-1)!
  // Without movement the stroke is a dot.
  context.lineTo(x + 0.01, y)
  context.stroke()
}
