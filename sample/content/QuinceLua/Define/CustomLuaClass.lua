-- Where the classes of widgets are. One that is missing here is the module of its name in UICom/.
return {
}
