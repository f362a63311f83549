/** Of the object store: each bucket has a name in front of it. */
export const storeDomain = 'store.qova.example'
