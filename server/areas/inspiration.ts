/** What the create tab offers to whoever doesn't know yet what to sing about. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { area } from '../area'

/** English and Chinese: the chip, and what it writes into the field. */
type Idea = [label: string, query: string, chineseLabel: string, chineseQuery: string]

const ideas: Idea[] = [
  [
    'Rain on a tin roof',
    'A slow folk song about rain on a tin roof, the last night of summer, nobody wants to leave',
    '铁皮屋顶上的雨',
    '一首慢民谣：夏天最后一晚，雨落在铁皮屋顶上，谁也不想走',
  ],
  [
    'For my sister’s new city',
    'My sister moves to another city on Friday. Warm, a little guitar, proud and not sad',
    '送给去新城市的妹妹',
    '妹妹周五要搬去另一座城市。温暖，一点吉他，骄傲而不悲伤',
  ],
  [
    'A lullaby for the cat',
    'A lullaby for a cat who only sleeps on laptops, soft piano, very serious about it',
    '给猫的摇篮曲',
    '给一只只肯睡在电脑上的猫写摇篮曲，轻柔的钢琴，一本正经',
  ],
  [
    'The last tram home',
    'The last tram home after a good night: city lights, warm synths, a chorus to hum',
    '末班电车',
    '美好夜晚后的末班电车：城市灯光，温暖的合成器，可以哼的副歌',
  ],
  [
    'Thank you, Mr. Okafor',
    'A thank-you song for the teacher who stayed after class with me, gospel choir in the end',
    '谢谢您，老师',
    '写给下课后总留下来陪我的老师的感谢歌，结尾加入合唱',
  ],
  [
    'First snow',
    'First snow of the year seen from a kitchen window, quiet, with a cello',
    '初雪',
    '从厨房窗口看到今年的第一场雪，安静，有大提琴',
  ],
  [
    'Birthday, but honest',
    'An honest birthday song: one year older, still no plan, and happy about it. Funny, indie rock',
    '诚实的生日歌',
    '一首诚实的生日歌：又老了一岁，还是没计划，但很开心。幽默的独立摇滚',
  ],
  [
    'A cat who hates Mondays',
    'A cat who hates Mondays more than its human does, bossa nova with a grumpy voice',
    '讨厌星期一的猫',
    '一只比主人还讨厌星期一的猫，巴萨诺瓦，带点起床气的嗓音',
  ],
  [
    'Wedding dance',
    'A first dance for two people who met at a bus stop in the rain, slow waltz, strings',
    '婚礼第一支舞',
    '写给在雨中公交站相遇的两个人的第一支舞，慢华尔兹，弦乐',
  ],
  [
    'Road trip',
    'Windows down, wrong turn, best day of the year. Bright country pop with handclaps',
    '公路旅行',
    '摇下车窗，走错了路，却是今年最好的一天。明快的乡村流行，带拍手',
  ],
  [
    'Letter to my younger self',
    'A letter to me at fifteen: it gets better, keep the guitar. Acoustic, close to the mic',
    '写给年少的自己',
    '写给十五岁的自己：会好起来的，别丢掉吉他。木吉他，贴近话筒',
  ],
  [
    'Grandma’s kitchen',
    'Grandma’s kitchen on Sundays: steam, radio, flour everywhere. Old soul, brass',
    '外婆的厨房',
    '星期天外婆的厨房：热气、收音机、到处是面粉。老派灵魂乐，铜管',
  ],
  [
    'One more lap',
    'A running song for the last kilometre, fast drums, short lines, no excuses',
    '再跑一圈',
    '跑步最后一公里的歌，快速鼓点，短句，不找借口',
  ],
  [
    'The sea at six',
    'The sea at six in the morning with nobody there, ambient pop, breathy voice',
    '清晨六点的海',
    '清晨六点空无一人的海边，氛围流行，气声',
  ],
  [
    'We closed the café',
    'We closed our café after nine years. Jazz trio, smiling through it, names of the regulars',
    '我们的咖啡馆打烊了',
    '开了九年的咖啡馆关门了。爵士三重奏，笑着说再见，唱出熟客的名字',
  ],
  [
    'Long distance',
    'Two time zones and one playlist. Soft R&B duet, calls that end with “you hang up first”',
    '异地恋',
    '两个时区，一份歌单。温柔的 R&B 对唱，每通电话都以“你先挂”结束',
  ],
  [
    'My dog’s heroic day',
    'My dog stole a whole sandwich and feels like a hero. Epic film music, completely over the top',
    '我家狗的英勇一天',
    '我家狗偷走了一整个三明治，觉得自己是英雄。史诗电影配乐，夸张到底',
  ],
  [
    'Night shift',
    'For everyone on the night shift while the city sleeps, lo-fi beat, kind words',
    '夜班',
    '写给城市入睡时还在上夜班的人，lo-fi 节拍，温柔的话',
  ],
  [
    'The bench in the park',
    'Two old friends on the same park bench for forty years, chanson with accordion',
    '公园长椅',
    '两位老友在同一张公园长椅上坐了四十年，香颂，手风琴',
  ],
  [
    'Exam week',
    'Exam week: coffee, panic, group chat at 3 a.m. Hyperpop, funny and fast',
    '考试周',
    '考试周：咖啡、恐慌、凌晨三点的群聊。超流行，好笑又快',
  ],
  [
    'A house with the lights on',
    'Coming home late and somebody left a light on for you. Piano ballad, big last chorus',
    '亮着灯的家',
    '很晚回家，有人为你留了一盏灯。钢琴抒情曲，最后一段副歌很宏大',
  ],
  [
    'Sorry, I was wrong',
    'An apology that doesn’t explain anything away. Sparse guitar, one voice, short',
    '对不起，是我错了',
    '一句不找理由的道歉。简单的吉他，一个人的声音，短',
  ],
  [
    'Summer that never came',
    'The summer we planned and never had, dream pop, sunny chords and sad words',
    '没有到来的夏天',
    '我们计划过却没有到来的夏天，梦幻流行，阳光的和弦和忧伤的词',
  ],
  [
    'Dance in the kitchen',
    'Dancing in the kitchen while the pasta boils over. Disco, bass first',
    '在厨房跳舞',
    '面条煮溢了我们还在厨房跳舞。迪斯科，贝斯领头',
  ],
]

/** By the place of the idea. */
const highlights = new Set([0, 6, 12])
const templates: Record<number, { title: string; text: string }[]> = {
  2: [
    { title: 'Soft', text: 'A soft lullaby for my cat, piano and humming, two short verses' },
    {
      title: 'Grand',
      text: 'A lullaby for my cat as if sung in an opera house, choir, thunder at the end',
    },
  ],
  8: [
    { title: 'Waltz', text: 'A slow waltz for our first dance, strings, our names in the chorus' },
    {
      title: 'Surprise',
      text: 'A first dance that starts slow and turns into funk after one minute',
    },
    { title: 'Just us', text: 'One guitar, one voice, the story of how we met at a bus stop' },
  ],
  9: [
    {
      title: 'Sunrise',
      text: 'Driving towards the sunrise with my best friends, bright pop, big chorus',
    },
    {
      title: 'Wrong turn',
      text: 'We took the wrong exit and found the best lake. Country, handclaps',
    },
  ],
}

export default area('/serv/api/v2', () => {
  const routes = new Hono()
  routes.get('/topics', (context) => {
    const isChinese = context.req.header('Accept-Language')?.startsWith('zh')
    const topics = ideas.map(([label, query, chineseLabel, chineseQuery], index) => ({
      id: index + 1,
      label: isChinese ? chineseLabel : label,
      type: 'idea',
      query: isChinese ? chineseQuery : query,
      highlight: highlights.has(index),
      templates: isChinese ? undefined : templates[index],
    }))
    return answer(context, topics)
  })
  return routes
})
