/** Words nobody notices when they come back, folded: the small ones, numbers, and the verbs that help others. */
export const STOPWORDS: ReadonlySet<string> = new Set(
  `ante bajo con contra desde durante entre hacia hasta mediante para segun sobre tras
  pero mas sino aunque porque pues como cuando donde mientras muy tan menos casi
  los las unos unas del les nos ella nosotros vosotros ellos ellas usted ustedes conmigo contigo consigo
  ese esa esos esas este esta estos estas eso esto aquel aquella aquellos aquellas aquello
  nuestro nuestra nuestros nuestras vuestro vuestra vuestros vuestras suyo suya suyos suyas
  quien quienes cual cuales cuyo cuya cuyos cuyas cuanto cuanta cuantos cuantas
  algo nada alguien nadie algun alguno alguna algunos algunas ningun ninguno ninguna cada cualquier cualquiera
  otro otra otros otras todo toda todos todas tanto tanta tantos tantas mucho mucha muchos muchas poco poca pocos pocas
  bastante bastantes demasiado demasiada demasiados demasiadas varios varias ambos ambas demas mismo misma mismos mismas
  tales veces
  aqui alli alla ahi asi entonces luego despues antes ademas tambien tampoco
  tres cuatro cinco seis siete ocho nueve diez once doce trece catorce quince veinte treinta cuarenta cincuenta sesenta
  setenta ochenta noventa cien ciento cientos doscientos trescientos quinientos mil miles millon millones
  haber habiendo habido hemos habeis habia habias habiamos habiais habian hube hubiste hubo hubimos hubisteis hubieron
  hubiera hubieras hubieramos hubierais hubieran hubiese hubieses hubiesemos hubieseis hubiesen habre habras habra
  habremos habreis habran habria habrias habriamos habriais habrian haya hayas hayamos hayais hayan
  tener teniendo tenido tengo tienes tiene tenemos teneis tienen tenia tenias teniamos teniais tenian tuve tuviste
  tuvo tuvimos tuvisteis tuvieron tuviera tuvieras tuvieramos tuvierais tuvieran tuviese tuvieses tuviesemos tuvieseis
  tuviesen tendre tendras tendra tendremos tendreis tendran tendria tendrias tendriamos tendriais tendrian tenga
  tengas tengamos tengais tengan
  hacer haciendo hecho hago haces hace hacemos haceis hacen hacias haciamos haciais hacian hice hiciste hizo hicimos
  hicisteis hicieron hiciera hicieras hicieramos hicierais hicieran hiciese hicieses hiciesemos hicieseis hiciesen
  hare haras hara haremos hareis haran haria harias hariamos hariais harian haga hagas hagamos hagais hagan
  poder pudiendo podido puedo puedes puede podemos podeis pueden podia podias podiamos podiais podian pude pudiste
  pudo pudimos pudisteis pudieron pudiera pudieras pudieramos pudierais pudieran pudiese pudieses pudiesemos pudieseis
  pudiesen podre podras podra podremos podreis podran podria podrias podriamos podriais podrian pueda puedas podamos
  podais puedan
  estar estando estado estoy estamos estais estan estaba estabas estabamos estabais estaban estuve estuviste estuvo
  estuvimos estuvisteis estuvieron estuviera estuvieras estuvieramos estuvierais estuvieran estuviese estuvieses
  estuviesemos estuvieseis estuviesen estare estaras estara estaremos estareis estaran estaria estarias estariamos
  estariais estarian estes estemos esteis esten
  siendo sido eres somos sois eras eramos erais eran fuiste fuimos fuisteis fueron fuera fueras fueramos fuerais
  fueran fuese fueses fuesemos fueseis fuesen sere seras sera seremos sereis seran seria serias seriamos seriais
  serian seas seamos seais sean`.split(/\s+/),
);
