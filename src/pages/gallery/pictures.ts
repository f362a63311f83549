/**
 * Wraps SVG shapes in a 60 by 60 drawing and turns it into a data address that needs no request,
 * percent-encoded because a bare `#`, as in the colours, would start a fragment.
 */
const picture = (body: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 60">${body}</svg>`)}`

/**
 * The gradient runs downwards, as `x2` is 0 and `y2` is 1.
 */
export const tide = picture(`
  <linearGradient id="a" x2="0" y2="1"><stop stop-color="#e8553d"/><stop offset="1" stop-color="#f7a35c"/></linearGradient>
  <rect width="60" height="34" fill="url(#a)"/><circle cx="30" cy="32" r="12" fill="#fdf0c8"/>
  <rect y="33" width="60" height="27" fill="#7c2440"/>
  <path d="M18 37h24M21 42h18M24 47h12M27 52h6" stroke="#f5c9a0" stroke-width="1.5"/>`)

export const breeze = picture(`
  <rect width="60" height="60" fill="#cfe0d3"/><circle cx="43" cy="14" r="6" fill="#fbf3df"/>
  <path d="M0 32q15-10 30-2t30-4v34H0z" fill="#86b3a8"/><path d="M0 42q18-9 34-1t26-4v23H0z" fill="#3d7b78"/>
  <path d="M0 52q16-7 32-2t28-3v13H0z" fill="#1d4d52"/>`)

/**
 * The shoulders reach y 64, so the lower edge crops them.
 */
export const face = picture(`
  <rect width="60" height="60" fill="#e8b04a"/><path d="M12 38c-2-25 6-30 18-30s20 5 18 30z" fill="#3a2320"/>
  <path d="M8 64c0-13 10-19 22-19s22 6 22 19z" fill="#27506b"/><ellipse cx="30" cy="28" rx="11" ry="13" fill="#c98a63"/>`)
