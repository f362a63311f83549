/** Comes before every other import: Vue's compiler looks once, as it loads, whether it builds for users. */
process.env.NODE_ENV = 'production'
