/**
 * One entry a line: a word and what may stand in its place, as in «casa < su mi tu > .: hogar». A pair that fits only
 * mostly stays out: an author who is offered one wrong word trusts none of the others.
 *
 * One of the words after `<` must stand right before, one of those after `>` must follow. A word with a hyphen must not
 * be among the three nearest on its side. `*` stands for any letters, `_` for a space, `.` for the end of a phrase,
 * `algo` for an object, `alguien` for a name, `hacer`, `haciendo` and `estar` for a verb in that form. The first line
 * that fits a place holds.
 *
 * Verbs stand in the infinitive, with «(se)» where the synonyms take a pronoun too; the rest in the masculine singular.
 * Synonyms get the form of the word they replace, so they must take the regular ones, or their tense must be barred in
 * conjugate.ts; a noun needs synonyms of its own gender, and an adjective with one form for both, others like it. One
 * that ends in `*` is too literary for what somebody says.
 */
export const SYNONYM_LINES = {
  verb: `
caminar > hacia por entre sobre: avanzar, andar
caminar: andar
andar > hacia por despacio deprisa: caminar
volver < -me -te -le -nos -os -les > a al de del con hasta . -desmayo -letargo -sueño: regresar
regresar: volver
bajar > de del por: descender
acercar(se) > -de: aproximar
alejar(se) > de del: apartar
cruzar > algo -brazo* -pierna* -mano* -dedo* -palabra* -mirada* -cara: atravesar
levantar > algo: alzar
alzar(se): levantar
coger > algo -pulmonía -catarro -resfriado -frío -miedo -cariño -manía: tomar
colocar(se): poner
huir > de del .: escapar
escapar < -dej* > de del .: huir
seguir > haciendo: continuar
continuar > haciendo: seguir
mirar > algo a_alguien -ojos -cara -reloj -hora -reojo -arriba -abajo: observar
observar > algo a_alguien: mirar
contemplar > algo a_alguien -posibilidad -idea -opción: mirar, observar
notar > algo que: percibir
pensar < -el -al -solo -sólo -a -de > que: creer
entender < -a: comprender
comprender: entender
dudar < -lo > . un: vacilar
esperar < -era -cabe -cabía -eso -así > algo a_alguien a_que . durante hasta en -hijo -hija -bebé -niño -niña: aguardar*
encontrar > algo a_alguien: hallar*
hallar(se): encontrar
querer > hacer que: desear*
desear < -est* > que hacer: querer
decir < -qui* -quer* -es -oí* -por -me -te -le -les -nos -os > que -*ara -*aran -*iera -*ieran -*ase -*iese: afirmar
hablar < -qui* -quer* -que > con_alguien: conversar, charlar
responder > -nombre: contestar
contestar > -teléfono: responder
susurrar: murmurar, musitar
murmurar > -de: susurrar, musitar
contar > historias la_historia una_historia lo_que lo_ocurrido lo_sucedido: relatar, narrar
llorar > .: sollozar*
gritar > .: dar voces*
añadir: agregar
agregar: añadir
admitir > que alguien .: reconocer
realizar > -sueño* -deseo*: hacer
brillar: relucir
luchar: pelear
entregar > algo: dar
enseñar > algo: mostrar
usar > algo: utilizar, emplear
utilizar: usar, emplear
empezar > hacer: comenzar
empezar: comenzar
comenzar > hacer: empezar
comenzar: empezar
parar(se) < se me te: detener
terminar(se): acabar
acabar(se) > -con: terminar
intentar > hacer: tratar de
lograr > hacer: conseguir
lograr: conseguir
conseguir > hacer que: lograr
ocurrir: suceder
suceder: ocurrir`,
  adjective: `
enorme: descomunal
pequeño < -más -menos -tan -muy -demasiado -herman* -hij* -niñ*: diminuto
bonito: hermoso, lindo
hermoso: bello
bello: hermoso
viejo < casa casas torre torres iglesia puente edificio edificios castillo palacio mueble muebles libro libros canción canciones: antiguo
rápida < -comida: veloz
rápidas: veloces
rápidos: veloces
distinto: diferente
ancho < calle calles avenida avenidas escalera escaleras puerta puertas: amplio
estrecho: angosto
frío: helado
tranquilo: sereno
sereno: tranquilo
nervioso < estar: inquieto
contento < estar: alegre
cansado > -de: fatigado
agotado < estar: exhausto
extraño: raro
raro: extraño
lleno > de_gente de_personas de_hombres de_mujeres de_libros de_cosas: repleto
lejano: distante, remoto
terrible: horrible, atroz
verdadero < un una el la su: auténtico
pálido: lívido
profundo: hondo
espeso: denso
sucio: mugriento
débil < luz voz claridad llama: tenue
ligero < un una: leve`,
  noun: `
casa < su mi tu > .: hogar
cara < su mi tu > . y con contra: rostro
rostro < su mi tu > . y con contra: cara
habitación < la una esta esa aquella > -de -del: estancia*
sendero: camino
ruido < un el los este ese aquel: sonido
miedo < el su mi tu un aquel ese: temor
temor: miedo
pena < -so la su mi tu aquella esa -val* -merec* > -muerte -merec*: tristeza
alegría < la su una aquella esa: felicidad
rabia < con la su una aquella: furia, ira
ira < con la su una aquella: cólera, furia
momento < un este ese aquel cada algún ningún: instante
instante < un el este ese aquel cada algún ningún: momento
rato < un > -largo -más: momento
sitio: lugar
chico < el los al del un unos: muchacho*
chica < la las una unas: muchacha*
pelo < el su mi tu -tom* > -gato -perro: cabello
cárcel: prisión
niño < el los al del > -niñ* -pequeñ*: pequeño
niña < la las > -niñ* -pequeñ*: pequeña
enemigo: adversario
rey > -alguien: monarca
guerra < la una esta esa aquella: contienda
batalla < la una esta esa aquella > -de: lucha
razón < una esta esa alguna ninguna cualquier: causa
manera < de la una esta esa otra misma única mejor alguna ninguna cualquier tal: forma
forma < esta esa otra misma única alguna ninguna cualquier todas > . en que de_hacer: manera
forma < la > en de_hacer: manera
trozo: pedazo
pedazo: trozo
comienzo < el al del: principio, inicio
principio < al: comienzo
principio < el del > . de del: comienzo
cuerda < la una > -violín -guitarra: soga
viaje < un el este ese aquel: trayecto`,
  manner: `
lentamente: despacio, con lentitud
rápidamente: deprisa, con rapidez
silenciosamente: sin ruido, en silencio
suavemente: con suavidad
cuidadosamente: con cuidado, con esmero
tranquilamente: con calma, sin prisa
nerviosamente: con nerviosismo
tristemente: con tristeza, con pena
felizmente: con alegría
furiosamente: con furia, con rabia
violentamente: con violencia
fácilmente: con facilidad, sin esfuerzo
difícilmente: con dificultad, a duras penas
claramente: con claridad
directamente > a al: derecho
constantemente: sin cesar, sin parar
cautelosamente: con cautela, con cuidado
amablemente: con amabilidad, con cortesía
fríamente: con frialdad
secamente: con sequedad
torpemente: con torpeza
dulcemente: con dulzura, con ternura
bruscamente: con brusquedad, de golpe
orgullosamente: con orgullo
desesperadamente: con desesperación, a la desesperada`,
  other: `
finalmente: por fin, al fin
probablemente: seguramente
evidentemente: sin duda
realmente: de verdad, en verdad
simplemente > .: sin más
simplemente: solo
completamente > .: por completo, del todo
completamente: del todo
totalmente > .: por completo, del todo
totalmente: del todo
absolutamente > -nad* -tod* -ning*: del todo
repentinamente: de pronto, de golpe
súbitamente: de pronto, de golpe
inmediatamente > -después -antes: enseguida, al instante
exactamente > algo igual como lo cuando donde: justo
ligeramente: un poco, apenas
quedarse > en: permanecer
detenerse: pararse
pararse: detenerse
irse: marcharse
marcharse: irse
ocurrido < lo: sucedido
sucedido < lo: ocurrido
nunca < -que -casi > -más: jamás
quizá < -sin -un: tal vez
quizás < -sin -un: tal vez
aún: todavía
todavía: aún
enseguida: de inmediato, al instante
despacio: sin prisa, con lentitud
deprisa: con rapidez, a toda prisa`,
};
