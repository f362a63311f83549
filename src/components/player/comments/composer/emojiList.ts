/** The emoji for comments: the most used ones, then faces, hands and hearts. */
export const commentEmojiList = [
  '👍 ❤️ 💯 🎉 👏 🙌 💪 🔥 👀 👻 🥳 😍 😂 😊 👌 🙏 ✌️ 🤟 🤘 🤙 👊 ✊ 🤝 💕 💖 ✨',
  '😀 😃 😄 😁 😆 😅 😇 🙂 🙃 😉 😌 🥰 😘 😗 😙 😚 😋 😛 😝 😜 🤪 🤨 🧐 🤓 😎 😏',
  '😒 😞 😔 😟 😕 🙁 ☹️ 😣 😖 😫 😩 🥺 😢 😭 😤 😠 😡 🤬 🤯 😳 🥵 🥶 😱 😨 😰 😥',
  '😓 🤔 🤭 🤫 🤥 😶 😐 😑 😬 🙄 😯 😦 😧 😮 😲 🥱 😴 🤤 😪 😵 🤐 🥴 🤢 🤮 🤧 😷',
  '🤒 🤕 🤑 🤠 😈 👿 👹 👺 🤡 💩 🤩 🤣 💀 ☠️ 👽 👾 🤖 🎃 😺 😸 😹 😻 😼 😽 🙀 😿',
  '😾 👋 🤚 🖐 ✋ 🖖 🤏 🤞 👈 👉 👆 🖕 👇 ☝️ 👎 🤛 🤜 👐 🤲 ✍️ 💅 🤳 🦾 🦵 🦿 🦶',
  '👂 🦻 👃 🧠 🦷 🦴 👁 👅 👄 💋 🩸 🧡 💛 💚 💗 💙 💜 🖤 🤍 🤎 💔 ❣️ 💞 💓 💘 💝',
].flatMap((row) => row.split(' '))
